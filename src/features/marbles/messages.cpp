#include "features/marbles/messages.h"

#include "features/marbles/marble_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqExchangeHolidayStore(int id, int num) {
  Ask(EXCHANGE_HOLIDAY_STORE_REWARD, Req_exchangeHolidayStore{.id = id, .num = num});
}
void ReqCollectGoldMarbleReward(int lv) {
  AskOnce(COLLECT_HOLIDAY_GOLD_MARBLE_REWARD, Req_CollectGoldMarbleReward{.lv = lv});
}
void ReqHolidayMarbleSpin(int num) { Ask(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = num}); }
void ReqCollectMarbleSpinReward() { Ask(COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Req_CollectMarbleSpinReward{}); }
void ReqHolidayMarbleGetMul() { Ask(HOLIDAY_MARBLE_GET_MUL, Req_HolidayMarbleGetMul{}); }
void ReqHolidaySendMarble() { Ask(HOLIDAY_GET_FIRST_SEND, Req_HolidaySendMarble{}); }

// --- Replies ---

namespace {

// Stores how many exchanges are left. If the shop has been closed, also shows the reward.
void TakeExchange(const Sub<Rsp_exchangeHolidayStore>& msg) {
  auto& left = Player().userHolidayData->ownLimitNum;
  if (const auto place = std::size_t(*msg->id) - 1; place < left.size()) left[place] = *msg->num;
  UnseenRewards::ShowIfPageClosed("UIHalloweenEXShop", msg->reward);
}

void EndMarble(const Sub<Rsp_CollectMarbleSpinReward>& msg) {
  Player().userHolidayData = Need(msg->userHolidayData);
  Player().userHolidayData->spinResult = {};
}

void TakeGoldReward(const Sub<Rsp_CollectGoldMarbleReward>& msg) {
  Player().userHolidayData->goldStatus = *msg->goldStatus;
  UnseenRewards::ShowIfPageClosed("UIHalloweenMarble", msg->rewardInfo);
}

constexpr PlatHandler kAnswers[] = {
    {EXCHANGE_HOLIDAY_STORE_REWARD, Relay<&RspExchangeHolidayStoreEvent::msg, TakeExchange>},
    {HOLIDAY_MARBLE_SPIN,
     Relay<&RspHolidayMarbleSpinEvent::msg,
           [](const auto& msg) { Player().userHolidayData = Need(msg->userHolidayData); }>,
     kResend},
    {COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Relay<&RspCollectMarbleSpinRewardEvent::msg, EndMarble>, kResend},
    {COLLECT_HOLIDAY_GOLD_MARBLE_REWARD, Relay<&RspCollectGoldMarbleRewardEvent::msg, TakeGoldReward>},
    {HOLIDAY_MARBLE_PACK_GEAR_CHANGE,
     Relay<&RspHolidayMarbleChangeEvent::msg,
           [](const auto& msg) { Player().userHolidayData->marblePackGear = *msg->marblePackGear; }>},
    {HOLIDAY_MARBLE_GET_MUL,
     Relay<&RspHolidayMarbleGetMulEvent::msg,
           [](const auto& msg) { Player().userHolidayData->spinResult = msg->spinResult; }>,
     kResend},
    {HOLIDAY_GET_FIRST_SEND, Relay<&RspHolidaySendMarbleEvent::msg>},
};

}  // namespace

void ForgetMarbleResult() { Player().userHolidayData->spinResult = {}; }

std::span<const PlatHandler> MarblesAnswers() { return kAnswers; }
