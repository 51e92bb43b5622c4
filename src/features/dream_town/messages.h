#pragma once
// Requests to the server about the dream town, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqOpenBookNormalBox(int openType);
void ReqOpenBookWildBox(int bookID);
void ReqColBookRanBoxReward(int bookID);
void ReqColBookFreeReward(int bookID);
void ReqGetDreamTownData();
void ReqSetDreamTownGuide(std::int64_t guideBit, int needReward);

std::span<const PlatHandler> DreamTownAnswers();
