#pragma once
// Requests to the server about marbles, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqExchangeHolidayStore(int id, int num);
void ReqCollectGoldMarbleReward(int lv);
void ReqHolidayMarbleSpin(int num);
void ReqCollectMarbleSpinReward();
void ReqHolidayMarbleGetMul();
void ReqHolidaySendMarble();
void ForgetMarbleResult();  // clears a result whose reward the server has refused to pay

std::span<const PlatHandler> MarblesAnswers();
