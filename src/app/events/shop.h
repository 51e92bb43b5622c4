#pragma once
// Shop, gifts and paid promotions.

#include "protocol/message.h"

struct RspNotifyPayResultEvent {
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
struct RspGetStoreInfoEvent {
  msg::Sub<PlatEvent::Rsp_GetStoreInfo> msg;
};
struct RspCollectStoreFreeCoinEvent {
  msg::Sub<PlatEvent::StoreFreeCoinInfo> info;
};
struct RspSaveInfoEvent {  // of the piggy bank
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> info;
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
struct NotiffyCollectFirstPay {
  msg::Sub<PlatEvent::Rsp_CollectFirstPay> msg;
};
struct NotifyFirstPayInfo {
  msg::Sub<PlatEvent::Rsp_NotifyFirstPayInfo> msg;
};
struct NotifyFirstPayHighReissue {
  msg::Sub<PlatEvent::Rsp_NotifyFirstPayHighReissue> msg;
};
struct RspColMonthCardEvent {
  msg::Sub<PlatEvent::Rsp_ColMonthCard> msg;
};
struct RspGetUserMonthCardInfoEvent {};
struct RspCollectAccelUpAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectAccelUpAward> msg;
};
struct RspNotifyUserAccelInfo {
  msg::Sub<PlatEvent::Rsp_NotifyUserAccelInfo> msg;
};
struct RspChangeCouponTakeEffectEvent {};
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
struct NotifyGashaSaveID {};
struct RspGetLimitedTimePackEvent {};
struct RspGetRGPackInfoEvent {};
struct PiggyBankRefreshEvent {};
struct NotifyPiggyMoveAnimEvent {};
struct TreasureGiftBuyEvent {};
struct CLevelActiveRefresh {
  msg::Sub<PlatEvent::Rsp_RefreshActive> msg;
};
struct CLevelUserInfo {
  msg::Sub<PlatEvent::Rsp_NotifyUserActiveInfo> msg;
};
struct CLevelAward {
  msg::Sub<PlatEvent::Rsp_CollectActiveAward> msg;
};
struct CLevelAward2OpenOther {
  std::function<void()> call;
  msg::Sub<PlatEvent::Rsp_CollectActiveAward> award;
};
struct CLevelAwardEnd {};
struct CLevelActiveEnterRefresh {};
struct CLevelInfiShopBEvent {
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
struct RspActiveSendEvent {
  msg::Sub<PlatEvent::Rsp_ActiveSend> msg;
};
