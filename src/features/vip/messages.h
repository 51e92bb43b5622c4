#pragma once
// What the game asks the platform about the VIP club, and what becomes of its answers.

#include <span>

struct PlatHandler;

// --- VIP, lounge, inbox, invitations, other players ---
void ReqCollectVipDaily();
void ReqCollectVipLvUp(int vipLv);

std::span<const PlatHandler> VipAnswers();
