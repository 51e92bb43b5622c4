#pragma once
// Requests to the server about the treasure week, in which the player wins keys for chests, and the handlers of its
// replies.

#include <span>

struct PlatHandler;

void ReqOpenCorTreasureChest(int keyType, int index);
void ReqGetTreasureUserInfo();

std::span<const PlatHandler> TreasureAnswers();
