#pragma once
// Whatever has been done in one of the challenge's games: between two steps its screen shows what the server has told.

#include "engine/driver.h"

void ExpectBoardAsTold(Driver& game);
void ExpectPipesAsTold(Driver& game);
