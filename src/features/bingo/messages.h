#pragma once
// Requests to the server about bingo, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqCacheBingoPay(int index);

std::span<const PlatHandler> BingoAnswers();
