#pragma once

void AddPipeArt();  // the pictures whose names begin with "pipes_"
