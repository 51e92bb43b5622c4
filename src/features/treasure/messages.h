#pragma once
// Requests to the server about the treasure week, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqOpenCorTreasureChest(int keyType, int index);
void ReqGetTreasureUserInfo();

std::span<const PlatHandler> TreasureAnswers();
