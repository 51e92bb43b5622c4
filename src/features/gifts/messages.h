#pragma once
// Requests to the server about gifts, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqCloseBrokenPack();
void ReqCollectSpeedGift(int index);
void ReqGetUserMonthCardInfo();
void ReqColMonthCard(int mcType);
void ReqCollectFirstPay(int gear, int day);
void ReqGetRGPackInfo(int type);
void ReqGetLimitedTimePack(int type, int choose);

std::span<const PlatHandler> GiftsAnswers();
