// Shop, gifts, sign-in and timed bonuses, timed activities.

#include "api/active.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/mail.h"
#include "api/rank.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "api/stamp.h"
#include "player/plat/plat_handlers.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

namespace {

void TakeFixedTimeAward(const Sub<Rsp_ReceiveFixedTimeAward>& msg) {
  if (msg->ret == 0) Tell(RspReceiveFixedTimeAward{msg});
}

// Who listens still sees the bonus as it was before.
void TakeFixedTimeCollected(const Sub<Rsp_ReceiveFixedTimeAwardCollect>& msg) {
  constexpr int kSilver = 1, kGold = 2;
  const Sub<FixedTimeInfo> bonus = Need(Player().ftInfo);
  Tell(RspReceiveFixedTimeAwardCollectEvent{msg});
  if (msg->type == kSilver) bonus->nextStartTime1 = *msg->nextStartTime;
  if (msg->type == kGold) bonus->nextStartTime2 = *msg->nextStartTime;
  bonus->progress3 = *msg->progress3;
  bonus->progress4 = *msg->progress4;
}

void TakeStoreGear(const Sub<Rsp_StoreGear>& msg) {
  PlatCommonCfg& cfg = *Model<IPlatModel>()->PlatCfg();
  cfg.storeCoinGear = *msg->coinGear;
  cfg.storeGoldGear = *msg->gemsGear;
}

// ---- Gifts ----

void TakeMonthCards(const Sub<Rsp_GetUserMonthCardInfo>& msg) {
  Model<IGiftModel>()->MonthCardInfo() = msg;
  System<IGiftSystem>()->SetMonthCard();
  System<IGiftSystem>()->CheckMonthCardRed();
  Tell<RspGetUserMonthCardInfoEvent>();
}
void TakeMonthCardReward(const Sub<Rsp_ColMonthCard>& msg) {
  Model<IGiftModel>()->MonthCardInfo()->userMonthCardInfo = Need(msg->userMonthCardInfo);
  System<IGiftSystem>()->CheckMonthCardRed();
}
void TakeLimitedGift(const Sub<Rsp_GetLimitedTimePack>& msg) {
  Model<IGiftModel>()->LimitGiftInfo() = msg;
  System<IGiftSystem>()->CheckShowLimitGiftChange();
  Tell<RspGetLimitedTimePackEvent>();
}
void TakeRegularGift(const Sub<Rsp_NotifyUserRGPackInfo>& msg) {
  Player().userRGPackInfo->hide = *msg->userRGPackInfo->hide;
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

// ---- Coupons ----

void TakeCoupon(const Sub<Rsp_CouponLoginReward>& msg) {
  Model<IShopModel>()->IsShowRedCoupon() = true;
  Model<IShopModel>()->CouponLoginReward() = msg;
}
void TakePiggyCoupon(const Sub<Rsp_SaveCouponLoginReward>& msg) {
  if (msg->reward->propInfo.empty()) throw std::runtime_error("a coupon reward without a coupon");
  const PropExpireInfo& coupon = *msg->reward->propInfo[0];
  const Ref<IShopModel> shop = Model<IShopModel>();
  shop->NotifyPiggyCoupon() = shop->NewPiggyCoupon() = shop->NewPiggyCouponSave() = true;
  shop->NewPiggyCouponValue() = float(*coupon.extInt);
  System<IShopSystem>()->SavePiggyCoupon(coupon.subPropID);
}

// ---- Timed activities ----

void TakeNewLevelRush(const Sub<Rsp_NewNotifyRushInit>& msg) {
  System<ICLevelSystem>()->SetCLevelInfo(
      CLevel::NewLevelRush, ActiveData{.type = int(CLevel::NewLevelRush), .data = msg::Serialize(*msg->levelRushInfo)});
}

// ---- The table ----

constexpr PlatHandler kHandlers[] = {
    {SIGN_AWARD, Relay<&RspReceiveSignAward::info>},
    {FIXED_TIME_AWARD, Handle<TakeFixedTimeAward>},
    {FIXED_TIME_COLLECT_AWARD, Handle<TakeFixedTimeCollected>},
    {GET_STORE_INFO,
     Relay<&RspGetStoreInfoEvent::msg,
           [](const auto& msg) { Model<IPlatModel>()->ProductInfos() = msg->storeInfo->productInfos; }>},
    {COLLECT_STORE_FREE_COIN,
     Handle<Rsp_CollectStoreFreeCoin,
            [](const auto& msg) { Tell(RspCollectStoreFreeCoinEvent{Need(msg->storeFreeCoinInfo)}); }>},
    {GET_SAVE_INFO, Handle<Rsp_SaveInfo, [](const auto& msg) { Tell(RspSaveInfoEvent{msg->saveProductInfo}); }>},
    {STORE_GEAR, Handle<TakeStoreGear>},
    {GET_USER_DOLLAR_PUR, Relay<&GetFGiftEvent::msg>},
    {COLLECT_ACTIVE_REWARD, Relay<&CLevelAward::msg>},
    {NOTIFY_USER_ACTIVE_INFO, Relay<&CLevelUserInfo::msg>},
    {REFRESH_ACTIVE_CFG_DATA, Relay<&CLevelActiveRefresh::msg>},
    {COLLECT_NOVICE_REWARD, Relay<&RspCollectNoviceReward::msg>},
    {GET_TODAY_ADVERTISEMENT,
     Relay<&RspGetAdvertEvent::msg, [](const auto& msg) { System<IActiveSystem>()->Data() = msg->ad; }>},
    {EXCHANGE_STORE, Relay<&NotiffyExchangePoint::info>},
    {EXCHANGE_STORE_REFRESH, Relay<&NotiffyUpdateShopExchangeInfo::info>},
    {STORE_OPEN_CHEST, Relay<&NotiffyOpenTreasureBox::info>},
    {ACTIVE_OF_C_SEND, Relay<&RspActiveSendEvent::msg>},
    {NOTIFY_LEVEL_RUSH_REWARD, Relay<&RspNotifyRushRewardEvent::msg>},
    {NOTIFY_LEVEL_RUSH_INIT, Announce<RspNotifyRushInitEvent, Rsp_NotifyRushInit,
                                      [](const auto& msg) { Player().levelRushInfo = Need(msg->levelRushInfo); }>},
    {COLLECT_MONTH_CARD_REWARD, Relay<&RspColMonthCardEvent::msg, TakeMonthCardReward>},
    {GET_MONTH_CARD_INFO, Handle<TakeMonthCards>},
    {COLLECT_ACCEL_UP_AWARD, Handle<TakeSpeedGiftReward>},
    {NOTIFY_ACCEL_UP_INFO, Handle<TakeSpeedGift>},
    {COLLECT_FIRST_PAY_AWARD, Relay<&NotiffyCollectFirstPay::msg>},
    {NOTIFY_FIRST_PAY_INFO, Relay<&NotifyFirstPayInfo::msg>},
    {CHOOSE_PROP_USES, Handle<Rsp_ChoosePropUses, [](const auto& msg) { LogInfo(msg::ToText(*msg)); }>},
    {NOTIFY_FIRST_PAY_HIGH_REISSUE, Relay<&NotifyFirstPayHighReissue::msg>},
    {GET_RGPACK_INFO, Announce<RspGetRGPackInfoEvent, Rsp_GetRGPackInfo,
                               [](const auto& msg) { Model<IGiftModel>()->NormalGiftInfo() = msg; }>},
    {GET_LIMITED_TIME_PACK, Handle<TakeLimitedGift>},
    {NOTIFY_USER_RGPACK_INFO, Handle<TakeRegularGift>},
    {NOTIFY_NEW_LEVEL_RUSH_REWARD, Relay<&RspNewNotifyRushRewardEvent::msg>},
    {NOTIFY_NEW_LEVEL_RUSH_INIT, Relay<&RspNewNotifyRushInitEvent::msg, TakeNewLevelRush>},
    {CACHE_BINGO_PAY_INDEX, Announce<CacheBingoIndexEvent, Rsp_CacheBingoPayIndex>},
    {COUPON_LOGIN_REWARD, Handle<TakeCoupon>},
    {CHANGE_COUPON_TAKE_EFFECT,
     Announce<RspChangeCouponTakeEffectEvent, Rsp_ChangeCouponTakeEffect,
              [](const auto& msg) { Player().userStoreData->couponEffectSubPropID = *msg->subPropID; }>},
    {LIFT_TIME_AWARD, Relay<&RspLiftTimeAwardEvent::msg,
                            [](const auto& msg) { Player().userIndepInfo->liftTimeSt = *msg->liftTimeSt; }>},
    {TEAM_MATCH_INTO_GROUP, Relay<&RspTeamMatchIntoGroup::msg>},
    {TEAM_MATCH_ADD_SCORE, Relay<&RspTeamMatchAddScore::msg>},
    {PYRAMID_ADD_POINT,
     Relay<&RspPyramidAddPointEvent::msg,
           [](const auto& msg) { System<ICLevelSystem>()->SetCLevelInfo(CLevel::Pyramid, Need(msg->activeData)); }>},
    {CLOSE_BROKEN_PACK_INFO,
     Handle<Rsp_CloseBrokenPack, [](const auto& msg) { Player().userBrokenPackInfo->brokenGear = *msg->brokenGear; }>},
    {CHANGE_SAVE_COUPON_EFFECT,
     Relay<&RspChangeSaveCouponTakeEffectEvent::msg,
           [](const auto& msg) { Player().userSaveInfo->couponEffectSubPropID = *msg->subPropID; }>},
    {SAVE_COUPON_LOGIN_REWARD, Relay<&RspSaveCouponLoginRewardEvent::msg, TakePiggyCoupon>},
};

}  // namespace

std::span<const PlatHandler> ShopHandlers() { return kHandlers; }
