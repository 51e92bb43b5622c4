#pragma once
// Handlers of the server's notices about ranks.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> RanksAnswers();
