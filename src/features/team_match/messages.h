#pragma once
// What becomes of the platform's notices about the match of teams.

#include "api/answers.h"

std::span<const PlatHandler> TeamMatchAnswers();
