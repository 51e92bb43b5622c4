#pragma once
// What the game asks the platform about the keys, and what becomes of its answers.

#include <span>

struct PlatHandler;

// --- Features inside machines ---
void ReqOpenCorTreasureChest(int keyType, int index);
void ReqGetTreasureUserInfo();

std::span<const PlatHandler> TreasureAnswers();
