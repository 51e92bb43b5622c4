#include "features/gifts/messages.h"

#include "api/gifts.h"
#include "api/level.h"
#include "api/notify.h"
#include "api/service_locator.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_model.h"
#include "framework/ui_kit.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqCloseBrokenPack() { Ask(CLOSE_BROKEN_PACK_INFO, Req_CloseBrokenPack{}); }
void ReqCollectSpeedGift(int index) { Ask(COLLECT_ACCEL_UP_AWARD, Req_CollectAccelUpAward{.index = index}); }
void ReqGetUserMonthCardInfo() { Ask(GET_MONTH_CARD_INFO, Req_GetUserMonthCardInfo{}); }
void ReqColMonthCard(int mcType) { Ask(COLLECT_MONTH_CARD_REWARD, Req_ColMonthCard{.mcType = mcType}); }
void ReqCollectFirstPay(int gear, int day) {
  Ask(COLLECT_FIRST_PAY_AWARD, Req_CollectFirstPay{.gear = gear, .day = day});
}
void ReqGetRGPackInfo(int type) { Ask(GET_RGPACK_INFO, Req_GetRGPackInfo{.login = type}); }
void ReqGetLimitedTimePack(int type, int choose) {
  Ask(GET_LIMITED_TIME_PACK, Req_GetLimitedTimePack{.isLogin = type, .choose = choose});
}

// --- Replies ---

namespace {

void TakeMonthCards(const Sub<Rsp_GetUserMonthCardInfo>& msg) {
  GiftModel::Instance().MonthCardInfo = msg;
  System<IGiftSystem>()->SetMonthCard();
  System<IGiftSystem>()->CheckMonthCardRed();
  Tell<RspGetUserMonthCardInfoEvent>();
}

void TakeMonthCardReward(const Sub<Rsp_ColMonthCard>& msg) {
  GiftModel::Instance().MonthCardInfo->userMonthCardInfo = msg->userMonthCardInfo;
  System<IGiftSystem>()->CheckMonthCardRed();
  UnseenRewards::ShowIfPageClosed("UIMonthCard", msg->reward);
}

void TakeLimitedGift(const Sub<Rsp_GetLimitedTimePack>& msg) {
  GiftModel::Instance().LimitGiftInfo = msg;
  System<IGiftSystem>()->CheckShowLimitGiftChange();
  Tell<RspGetLimitedTimePackEvent>();
}

void TakeRegularGift(const Sub<Rsp_NotifyUserRGPackInfo>& msg) {
  Player().userRGPackInfo = Need(msg->userRGPackInfo);
  System<IGiftSystem>()->SetShowNormalGift();
}

void TakeSpeedGift(const Sub<Rsp_NotifyUserAccelInfo>& msg) {
  Player().accelInfo = Need(msg->accelInfo);
  Tell(RspNotifyUserAccelInfo{msg});
  System<ISpeedGiftSystem>()->CheckSpeedGift();
}

void TakeSpeedGiftReward(const Sub<Rsp_CollectAccelUpAward>& msg) {
  Tell(RspCollectAccelUpAwardEvent{msg});
  System<ISpeedGiftSystem>()->CheckSpeedGift();
}

// Shows additional rewards for packs that were bought earlier. The server sends them if a pack paid too little.
void TakeReissue(const Sub<Rsp_NotifyFirstPayHighReissue>& msg) {
  Sub<RewardInfo> all;
  for (const auto& reward : msg->reissueReward) all = System<INotifySystem>()->MergeReward(all, reward);
  UnseenRewards::Show("SPECIAL PACK", all, *UIKit::Root().node).Detach();
}

constexpr PlatHandler kAnswers[] = {
    {GET_USER_DOLLAR_PUR, Relay<&GetFGiftEvent::msg>},
    {COLLECT_MONTH_CARD_REWARD, Relay<&RspColMonthCardEvent::msg, TakeMonthCardReward>},
    {GET_MONTH_CARD_INFO, Handle<TakeMonthCards>},
    {COLLECT_ACCEL_UP_AWARD, Handle<TakeSpeedGiftReward>},
    {NOTIFY_ACCEL_UP_INFO, Handle<TakeSpeedGift>},
    {COLLECT_FIRST_PAY_AWARD, Relay<&NotiffyCollectFirstPay::msg>},
    {NOTIFY_FIRST_PAY_INFO, Relay<&NotifyFirstPayInfo::msg>},
    {NOTIFY_FIRST_PAY_HIGH_REISSUE, Relay<&NotifyFirstPayHighReissue::msg, TakeReissue>},
    {GET_RGPACK_INFO, Announce<RspGetRGPackInfoEvent, Rsp_GetRGPackInfo,
                               [](const auto& msg) { GiftModel::Instance().NormalGiftInfo = msg; }>},
    {GET_LIMITED_TIME_PACK, Handle<TakeLimitedGift>},
    {NOTIFY_USER_RGPACK_INFO, Handle<TakeRegularGift>},
    {CLOSE_BROKEN_PACK_INFO,
     Handle<Rsp_CloseBrokenPack, [](const auto& msg) { Player().userBrokenPackInfo->brokenGear = *msg->brokenGear; }>},
};

}  // namespace

std::span<const PlatHandler> GiftsAnswers() { return kAnswers; }
