#pragma once
// What the game asks the platform about bingo, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqCacheBingoPay(int index);

std::span<const PlatHandler> BingoAnswers();
