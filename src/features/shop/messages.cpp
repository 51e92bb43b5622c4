#include "features/shop/messages.h"

#include "api/plat_config.h"
#include "api/product_model.h"
#include "api/service_locator.h"
#include "api/shop.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_model.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqCollectStoreFreeCoin() { Ask(COLLECT_STORE_FREE_COIN, Req_CollectStoreFreeCoin{}); }
void ReqRefreshExchangeData() { Ask(EXCHANGE_STORE_REFRESH, Req_RefreshExchangeData{}); }
void ReqExchange(int id, int num) { AskOnce(EXCHANGE_STORE, Req_exchangePoint{.id = id, .num = num}); }
void ReqOpenStoreChest() { Ask(STORE_OPEN_CHEST, Req_OpenStoreChest{}); }
void ReqChangeCouponTakeEffect(int subPropID) {
  Ask(CHANGE_COUPON_TAKE_EFFECT, Req_ChangeCouponTakeEffect{.subPropID = subPropID});
}
void ReqGachaCancel() { Ask(GACHA_CANCEL_PAY, Req_GachaCancel{}); }
void ReqChangeSaveCouponTakeEffect(int subPropID) {
  Ask(CHANGE_SAVE_COUPON_EFFECT, Req_ChangeSaveCouponTakeEffect{.subPropID = subPropID});
}

// --- Replies ---

namespace {

void TakeStoreGear(const Sub<Rsp_StoreGear>& msg) {
  PlatCommonCfg& cfg = *Model<IPlatConfig>()->PlatCfg();
  cfg.storeCoinGear = *msg->coinGear;
  cfg.storeGoldGear = *msg->gemsGear;
}

void TakeFreeCoins(const Sub<Rsp_CollectStoreFreeCoin>& msg) {
  const Sub<StoreFreeCoinInfo> next = Need(msg->storeFreeCoinInfo);
  auto& known = Model<IPlatConfig>()->Section<StoreInfo>()->storeFreeCoinInfo;
  if (UnseenRewards::ShowIfPageClosed("UILobbyShop", RewardInfo{.coin = known ? *known->coin : *next->coin}))
    known = next;
  Tell(RspCollectStoreFreeCoinEvent{next});
}

// Updates how many more the player may buy today. If the store has been closed, shows the bought goods here.
void TakeExchange(const Sub<Rsp_exchangePoint>& msg) {
  const auto place = std::size_t(*msg->id) - 1;
  if (const auto store = Player().userStoreData; store && place < store->ownLimitNum.size())
    store->ownLimitNum[place] = *msg->num;
  UnseenRewards::ShowIfPageClosed("UILobbyShop", msg->reward);
}

void TakeCoupon(const Sub<Rsp_CouponLoginReward>& msg) {
  ShopModel::Instance().IsShowRedCoupon = true;
  ShopModel::Instance().CouponLoginReward = msg;
}

void TakePiggyCoupon(const Sub<Rsp_SaveCouponLoginReward>& msg) {
  if (msg->reward->propInfo.empty()) throw std::runtime_error("a coupon reward without a coupon");
  const PropExpireInfo& coupon = *msg->reward->propInfo[0];
  ShopModel& shop = ShopModel::Instance();
  shop.NotifyPiggyCoupon = shop.NewPiggyCoupon = shop.NewPiggyCouponSave = true;
  shop.NewPiggyCouponValue = float(*coupon.extInt);
  System<IShopSystem>()->SavePiggyCoupon(coupon.subPropID);
}

void TakeGacha(const Sub<Rsp_GachaChange>& msg) {
  Player().userGachaInfo = Need(msg->userGachaInfo);
  ShopModel::Instance().NotifyGachaChange(true);
}

void EndGacha(const Sub<Rsp_GachaCancel>& msg) {
  Player().userGachaInfo = Need(msg->userGachaInfo);
  ShopModel::Instance().NotifyGachaChange(false);
}

constexpr PlatHandler kAnswers[] = {
    {GET_STORE_INFO,
     Relay<&RspGetStoreInfoEvent::msg,
           [](const auto& msg) { Model<IProductModel>()->SetProductInfos(msg->storeInfo->productInfos); }>},
    {COLLECT_STORE_FREE_COIN, Handle<TakeFreeCoins>},
    {GET_SAVE_INFO, Handle<Rsp_SaveInfo, [](const auto& msg) { Tell(RspSaveInfoEvent{msg->saveProductInfo}); }>},
    {STORE_GEAR, Handle<TakeStoreGear>},
    {EXCHANGE_STORE, Relay<&NotiffyExchangePoint::info, TakeExchange>},
    {EXCHANGE_STORE_REFRESH, Relay<&NotiffyUpdateShopExchangeInfo::info>},
    {STORE_OPEN_CHEST, Relay<&NotiffyOpenTreasureBox::info,
                             [](const auto& msg) { UnseenRewards::ShowIfPageClosed("UILobbyShop", msg->reward); }>},
    {CHANGE_COUPON_TAKE_EFFECT,
     Announce<RspChangeCouponTakeEffectEvent, Rsp_ChangeCouponTakeEffect,
              [](const auto& msg) { Player().userStoreData->couponEffectSubPropID = *msg->subPropID; }>},
    {COUPON_LOGIN_REWARD, Handle<TakeCoupon>},
    {CHANGE_SAVE_COUPON_EFFECT,
     Relay<&RspChangeSaveCouponTakeEffectEvent::msg,
           [](const auto& msg) { Player().userSaveInfo->couponEffectSubPropID = *msg->subPropID; }>},
    {SAVE_COUPON_LOGIN_REWARD, Relay<&RspSaveCouponLoginRewardEvent::msg, TakePiggyCoupon>},
    {GACHA_CHANGE_EFFECT, Relay<&RspGachaChangeEvent::msg, TakeGacha>},
    {GACHA_CANCEL_PAY, Announce<RspGachaCancleEvent, Rsp_GachaCancel, EndGacha>},
};

}  // namespace

std::span<const PlatHandler> ShopAnswers() { return kAnswers; }
