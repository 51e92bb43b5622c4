#pragma once
// What becomes of the platform's notices about levels.

#include "api/answers.h"

std::span<const PlatHandler> LevelsAnswers();
