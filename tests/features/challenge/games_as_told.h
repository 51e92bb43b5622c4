#pragma once
// Compare the screen of one of the challenge's games with the server's state, between two steps.

#include "engine/driver.h"

void ExpectBoardAsTold(Driver& game);
void ExpectPipesAsTold(Driver& game);
