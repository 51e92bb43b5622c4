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
  virtual Product GetShopInfo(int itemID) = 0;  // none: unknown
  // Returns the products that the store shows: `coinGear` packs of coins and `diamondGear` packs of diamonds, the most
  // expensive ones first.
  virtual Products InitShopArr(const Products& products, int coinGear, int diamondGear) = 0;
  virtual double GetMaxCoinPriceIdx() = 0;  // price of the most expensive coin pack; 0: there is none
  virtual ItemSceneID JudgeItemSceneID(int itemID) = 0;
  virtual msg::Sub<PlatEvent::GachaCfg> GetNiuDanJiCfg(double price) = 0;  // `price` may also be a capsule's ID

  // --- Coupons ---
  virtual void CheckGetMaxCoupon() = 0;             // activates the player's best coupon
  virtual void CheckReset() = 0;                    // removes an expired coupon
  virtual void SavePiggyCoupon(int subPropID) = 0;  // saves that the player hasn't seen this coupon yet
  virtual void AutoChooseCoupon() = 0;              // activates the best coupon for the piggy bank
  virtual void CheckCouponReset() = 0;  // activates the best coupon for the piggy bank, if no coupon is active

  virtual bool IsPigFull() = 0;

 protected:
  ~IShopSystem() = default;
};

struct IPiggyBankModel {
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> ProductInfos;  // what can be bought from the piggy bank

 protected:
  ~IPiggyBankModel() = default;
};

struct IShopModel {
  // Factor of the capsule machine for the next award's coins, in tenths; below 1: none.
  virtual int& GachaPlayAwardAnim() = 0;
  virtual bool& NotifyGachaChange() = 0;  // the capsule machine has changed, and the player hasn't seen it yet
  virtual msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() = 0;         // the state of the first purchase
  virtual msg::Sub<PlatEvent::Rsp_CouponLoginReward>& CouponLoginReward() = 0;  // none: no coupon came with the login
  virtual int CurStoreCoinGear() const = 0;                                     // how many coin packs the shop shows
  virtual void CurStoreCoinGear(int gear) = 0;
  virtual bool& IsShowRedCoupon() = 0;    // there is a new coupon in the shop
  virtual bool& NotifyPiggyCoupon() = 0;  // a coupon for the piggy bank came with the login
  virtual bool& NewPiggyCoupon() = 0;
  virtual bool& NewPiggyCouponSave() = 0;
  virtual float& NewPiggyCouponValue() = 0;  // percentage of the new piggy-bank coupon
  virtual bool IsShowCoupon() const = 0;     // a coupon is active in the store
  virtual void IsShowCoupon(bool show) = 0;  // sends ShowCouponChangeEvent
  virtual bool& IsShowAnimCoupon() = 0;      // animates the coupon's effect on the packs
  virtual bool& NotifyPiggyPayUpdate() = 0;  // requests a new choice of the piggy bank's coupon
  virtual int& GachaID() = 0;                // the capsule being bought; -1: none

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
struct RspSaveInfoEvent {  // the piggy bank's products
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

// --- Panel data ---

enum class EnumShopLabel { Store, Piggy, ISStore, Exchange };
struct UILobbyShopData : UIPanelData {
  int pickLabel = 0;          // an EnumShopLabel
  bool isbankruptcy = false;  // the player has run out of coins
  bool isGuide = false;
  int popScene = 0;
  bool isIgnorePop = false;        // true: no pop-ups when the shop closes
  bool isWaitNextFamePop = false;  // the next pop-up of the series opens a frame later
  bool isShowDiamond = false;
};
struct GoodsInfoPopData : UIPanelData {
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;  // the panel lists its extra goods, and its button buys it
  std::string name;
  int zfSceneId = 0;
  AssetRef<Sprite> icon;
  bool needShowBuyBtn = true;
  std::int64_t totalCoin = -1;  // replaces the product's coins; -1: shows the product's
  bool ShowGoods = false;       // also shows the amount beside a picture
  float IconScale = 1;
};
struct GoodsInfoPopNormalData : UIPanelData {
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;
  std::string name;
  int zfSceneId = 0;
  std::vector<msg::Sub<PlatEvent::Pro_GoodsInfo>> pro_Goods;  // the goods that it lists
  bool needShowBuyBtn = true;
  std::string DisCountPrice;  // shown instead of the price
};
