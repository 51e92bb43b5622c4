#pragma once
// Requests to the server about the missions, and the handlers of its replies.

#include <span>

struct PlatHandler;

// --- Missions and passes ---
void ReqMissionInfo();
void ReqCollectMissionAward(int type, int order);
void ReqMissionGear();
void RsqGoldExchangePass(int level);
void ReqOpenPassChest();

std::span<const PlatHandler> MissionsAnswers();
