#pragma once
// Events of the store, the capsule machine and the piggy bank.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_ChangeSaveCouponTakeEffect;
struct Rsp_GachaChange;
struct Rsp_OpenStoreChest;
struct Rsp_RefreshExchangeData;
struct Rsp_SaveCouponLoginReward;
struct Rsp_exchangePoint;
struct StoreFreeCoinInfo;
}  // namespace PlatEvent

struct RspCollectStoreFreeCoinEvent {
  msg::Sub<PlatEvent::StoreFreeCoinInfo> info;
};
struct NotiffyExchangePoint {
  msg::Sub<PlatEvent::Rsp_exchangePoint> info;
};
struct NotiffyUpdateShopExchangeInfo {
  msg::Sub<PlatEvent::Rsp_RefreshExchangeData> info;
};
struct NotiffyOpenTreasureBox {
  msg::Sub<PlatEvent::Rsp_OpenStoreChest> info;
};
struct NotiffyShopAwardClose {};
struct RspChangeSaveCouponTakeEffectEvent {
  msg::Sub<PlatEvent::Rsp_ChangeSaveCouponTakeEffect> msg;
};
struct RspSaveCouponLoginRewardEvent {
  msg::Sub<PlatEvent::Rsp_SaveCouponLoginReward> msg;
};
struct RspGachaCancleEvent {};
struct RspGachaChangeEvent {
  msg::Sub<PlatEvent::Rsp_GachaChange> msg;
};
struct PiggyBankRefreshEvent {};
struct NotifyPiggyMoveAnimEvent {};
