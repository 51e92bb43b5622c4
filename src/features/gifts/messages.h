#pragma once
// What the game asks the platform about gifts, and what becomes of its answers.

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
