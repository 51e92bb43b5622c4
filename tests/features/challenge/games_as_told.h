#pragma once
// Checks that the screen of one of the challenge's games shows the server's state. Call these functions between two
// steps, when no animation is running.

#include "engine/driver.h"

void ExpectBoardAsTold(Driver& game);
void ExpectPipesAsTold(Driver& game);
