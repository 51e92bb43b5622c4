#pragma once
// What the game asks the platform about bingo, and what becomes of its answers.

#include "api/answers.h"

void ReqCacheBingoPay(int index);

std::span<const PlatHandler> RazovoAnswers();
