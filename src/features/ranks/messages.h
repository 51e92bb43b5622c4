#pragma once
// What becomes of the platform's notices about ranks.

#include "api/answers.h"

std::span<const PlatHandler> RanksAnswers();
