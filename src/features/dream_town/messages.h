#pragma once
// Requests and replies of the dream town.

#include <span>

struct PlatHandler;

void ReqOpenBookNormalBox(int openType);
void ReqOpenBookWildBox(int bookID);
void ReqColBookRanBoxReward(int bookID);
void ReqColBookFreeReward(int bookID);
void ReqGetDreamTownData();
void ReqSetDreamTownGuide(std::int64_t guideBit, int needReward);

std::span<const PlatHandler> DreamTownAnswers();
