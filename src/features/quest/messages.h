#pragma once
// Requests to the server about the quest, a journey over islands, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqUnlockGoldPass(int type);
void ReqIslandPass();
void ReqNewIslandQuest(int type, int islandID = -1, int cityIndexID = -1);
void ReqNewIslandAward(int type, int islandID = -1, int rewardID = -1);
void ReqNewIslandSkip(int missionID);
void ReqOpenIslandStampBag(int stampBagID, int num);
void ReqUseIslandWildStamp(int stampID, int num);
void ReqPassIslandStampRound();
void ReqSetIslandStampGuide(int step);

std::span<const PlatHandler> QuestAnswers();
