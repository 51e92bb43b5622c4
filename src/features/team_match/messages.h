#pragma once
// What becomes of the platform's notices about the match of teams.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> TeamMatchAnswers();
