#pragma once
// What the game asks the platform about the timed activities, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqRefreshCActive();

std::span<const PlatHandler> PromotionsAnswers();
