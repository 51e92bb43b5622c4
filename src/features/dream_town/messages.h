#pragma once
// What the game asks the platform about the dream town, and what becomes of its answers.

#include <span>

struct PlatHandler;

// --- Seasonal events ---
void ReqOpenBookNormalBox(int openType);
void ReqOpenBookWildBox(int bookID);
void ReqColBookRanBoxReward(int bookID);
void ReqColBookFreeReward(int bookID);
void ReqGetDreamTownData();
void ReqSetDreamTownGuide(std::int64_t guideBit, int needReward);

std::span<const PlatHandler> DreamTownAnswers();
