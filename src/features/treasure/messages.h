#pragma once
// Requests to the server about the treasure week, in which the player wins keys for chests, and the handlers of its
// replies.

#include <span>

struct PlatHandler;

void ReqOpenCorTreasureChest(int keyType, int index);
// What the reply's `returnType` says about the chest. Opens: the key fits. Fails: no key is left. Other values: the
// player can try the next key.
enum class ChestReply { Opens = 1, Fails };

void ReqGetTreasureUserInfo();

std::span<const PlatHandler> TreasureAnswers();
