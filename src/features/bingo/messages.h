#pragma once
// Functions that send requests to the server, and the table of functions that handle the replies.

#include <span>

struct PlatHandler;

void ReqCacheBingoPay(int index);

std::span<const PlatHandler> BingoAnswers();
