#pragma once
// Handlers of the server's notices about levels.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> LevelsAnswers();
