#pragma once
// What becomes of the platform's notices about ranks.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> RanksAnswers();
