#pragma once

void AddPipeArt();  // registers all pictures whose names begin with "pipes_"
