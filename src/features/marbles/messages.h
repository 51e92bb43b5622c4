#pragma once
// What the game asks the platform about marbles, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqExchangeHolidayStore(int id, int num);
void ReqCollectGoldMarbleReward(int lv);
void ReqHolidayMarbleSpin(int num);
void ReqCollectMarbleSpinReward();
void ReqHolidayMarbleGetMul();
void ReqHolidaySendMarble();

std::span<const PlatHandler> MarblesAnswers();
