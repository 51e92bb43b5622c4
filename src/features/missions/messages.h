#pragma once
// What the game asks the platform about missions, and what becomes of its answers.

#include <span>

struct PlatHandler;

// --- Missions and passes ---
void ReqMissionInfo();
void ReqCollectMissionAward(int type, int order);
void ReqMissionGear();
void RsqGoldExchangePass(int level);
void ReqOpenPassChest();

std::span<const PlatHandler> MissionsAnswers();
