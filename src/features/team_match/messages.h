#pragma once
// Handlers of the server's notices about the team match.

#include <span>

struct PlatHandler;

std::span<const PlatHandler> TeamMatchAnswers();
