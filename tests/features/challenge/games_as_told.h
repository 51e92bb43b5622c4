#pragma once
// Checks that the screen of a game shows the server's state. Call these functions when no animation is running.

#include "engine/driver.h"

void ExpectBoardAsTold(Driver& game);
void ExpectPipesAsTold(Driver& game);
