#pragma once
// The shop, its coupons and the piggy bank.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GachaCfg;
struct Pro_GoodsInfo;
struct ProductInfo;
struct RewardInfo;
struct Rsp_ChangeSaveCouponTakeEffect;
struct Rsp_CouponLoginReward;
struct Rsp_GachaChange;
struct Rsp_GetDollarPur;
struct Rsp_GetStoreInfo;
struct Rsp_NotifyPayResult;
struct Rsp_OpenStoreChest;
struct Rsp_RefreshExchangeData;
struct Rsp_SaveCouponLoginReward;
struct Rsp_exchangePoint;
struct SaveProductInfo;
struct StoreFreeCoinInfo;
}  // namespace PlatEvent

enum class ItemSceneID;

struct IShopSystem {
  using Product = msg::Sub<PlatEvent::ProductInfo>;
  using Products = std::vector<Product>;
  using Wanted = std::function<bool(const PlatEvent::ProductInfo& product)>;

  // --- Products, in the order of the configuration ---
  virtual Products GetShopArr(const Wanted& wanted) = 0;
  virtual Product GetShopInfo(int itemID) = 0;  // none for an unknown one
  // Those that the store shows, as it shows them: so many packs of coins and of diamonds, the dearest first.
  virtual Products InitShopArr(const Products& products, int coinGear, int diamondGear) = 0;
  virtual double GetMaxCoinPriceIdx() = 0;  // the price of the dearest coin pack; 0: there is none
  virtual ItemSceneID JudgeItemSceneID(int itemID) = 0;
  virtual msg::Sub<PlatEvent::GachaCfg> GetNiuDanJiCfg(double price) = 0;  // also for the id of a capsule

  // --- Coupons ---
  virtual void CheckGetMaxCoupon() = 0;             // takes the best coupon that the player has
  virtual void CheckReset() = 0;                    // drops a coupon that ran out
  virtual void SavePiggyCoupon(int subPropID) = 0;  // notes down that it waits to be shown
  virtual void AutoChooseCoupon() = 0;              // the best one for the piggy bank
  virtual void CheckCouponReset() = 0;              // puts one for the piggy bank into effect

  virtual bool IsPigFull() = 0;

 protected:
  ~IShopSystem() = default;
};

struct IPiggyBankModel {
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> ProductInfos;  // its pigs

 protected:
  ~IPiggyBankModel() = default;
};

struct IShopModel {
  // By how many tenths the capsule machine multiplies the coins of the next award; below 1: not at all.
  virtual int& GachaPlayAwardAnim() = 0;
  virtual bool& NotifyGachaChange() = 0;  // the capsule machine has changed and waits to be shown
  virtual msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() = 0;         // the state of the first purchase
  virtual msg::Sub<PlatEvent::Rsp_CouponLoginReward>& CouponLoginReward() = 0;  // none: no coupon came with the login
  virtual int CurStoreCoinGear() const = 0;                                     // how many coin packs the shop shows
  virtual void CurStoreCoinGear(int gear) = 0;
  virtual bool& IsShowRedCoupon() = 0;    // a new coupon waits in the shop
  virtual bool& NotifyPiggyCoupon() = 0;  // a coupon for the piggy bank came with the login
  virtual bool& NewPiggyCoupon() = 0;
  virtual bool& NewPiggyCouponSave() = 0;
  virtual float& NewPiggyCouponValue() = 0;  // its percentage
  virtual bool IsShowCoupon() const = 0;     // one is in effect for the store
  virtual void IsShowCoupon(bool show) = 0;  // ShowCouponChangeEvent
  virtual bool& IsShowAnimCoupon() = 0;      // the packs show how it changes them
  virtual bool& NotifyPiggyPayUpdate() = 0;  // the piggy bank's coupon is chosen anew
  virtual int& GachaID() = 0;                // the capsule that is being bought; -1: none

 protected:
  ~IShopModel() = default;
};

// --- Events ---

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
struct PiggyBankRefreshEvent {};
struct NotifyPiggyMoveAnimEvent {};

// --- What its panels are opened with ---

enum class EnumShopLabel { Store, Piggy, ISStore, Exchange };
struct UILobbyShopData : UIPanelData {
  int pickLabel = 0;          // an EnumShopLabel
  bool isbankruptcy = false;  // he has run out of coins
  bool isGuide = false;
  int popScene = 0;
  bool isIgnorePop = false;        // no pop-ups follow it
  bool isWaitNextFamePop = false;  // the next one of its series follows a frame later
  bool isShowDiamond = false;
};
struct GoodsInfoPopData : UIPanelData {
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;  // whose extra goods it lists, and what its button buys
  std::string name;
  int zfSceneId = 0;
  AssetRef<Sprite> icon;
  bool needShowBuyBtn = true;
  std::int64_t totalCoin = -1;  // in place of the product's coins; -1: these
  bool ShowGoods = false;       // the amount also beside a picture
  float IconScale = 1;
};
struct GoodsInfoPopNormalData : UIPanelData {
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;
  std::string name;
  int zfSceneId = 0;
  std::vector<msg::Sub<PlatEvent::Pro_GoodsInfo>> pro_Goods;  // that it lists
  bool needShowBuyBtn = true;
  std::string DisCountPrice;  // in place of the price
};
