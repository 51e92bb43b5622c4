#pragma once

void AddMarbleArt();
