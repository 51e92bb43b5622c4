#pragma once
// Requests to the server about sign-ins, and the handlers of its replies.

#include <span>

struct PlatHandler;

// --- Sign-in and timed bonuses ---
void ReqReceiveSignAward(int type);

std::span<const PlatHandler> DaysAnswers();
