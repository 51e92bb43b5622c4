#pragma once
// What becomes of the platform's notices about levels.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> LevelsAnswers();
