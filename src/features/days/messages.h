#pragma once
// What the game asks the platform about the days that he comes back, and what becomes of its answers.

#include <span>

struct PlatHandler;

// --- Sign-in and timed bonuses ---
void ReqReceiveSignAward(int type);

std::span<const PlatHandler> DaysAnswers();
