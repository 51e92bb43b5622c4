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
struct Rsp_GetDollarPur;
struct Rsp_GetStoreInfo;
struct Rsp_NotifyPayResult;
struct SaveProductInfo;
}  // namespace PlatEvent

enum class ItemSceneID;

struct IShopSystem {
  using Product = msg::Sub<PlatEvent::ProductInfo>;
  using Products = std::vector<Product>;
  using Wanted = std::function<bool(const PlatEvent::ProductInfo& product)>;

  // --- Products, in the order of the configuration ---
  virtual Products GetShopArr(const Wanted& wanted) = 0;
  virtual Product GetShopInfo(int itemID) = 0;  // returns none if there is no product with this ID
  // Returns the products that the store shows: `coinGear` packs of coins and `diamondGear` packs of diamonds, the most
  // expensive ones first.
  virtual Products InitShopArr(const Products& products, int coinGear, int diamondGear) = 0;
  virtual double GetMaxCoinPriceIdx() = 0;  // price of the most expensive coin pack; 0: there is none
  virtual ItemSceneID JudgeItemSceneID(int itemID) = 0;
  // Returns the capsule that comes with a coin pack of this price. `price` may also be the capsule's goods ID.
  virtual msg::Sub<PlatEvent::GachaCfg> GetNiuDanJiCfg(double price) = 0;

  // --- Coupons ---
  virtual void CheckGetMaxCoupon() = 0;  // activates the player's best coupon
  virtual void CheckReset() = 0;         // removes an expired coupon
  // saves that the player has a new piggy-bank coupon, and hasn't seen it yet
  virtual void SavePiggyCoupon(int subPropID) = 0;
  virtual void AutoChooseCoupon() = 0;  // piggy bank: replaces the active coupon with the best, or activates the first
  virtual void CheckCouponReset() = 0;  // piggy bank: activates the first coupon if none is active

  virtual bool IsPigFull() = 0;

 protected:
  ~IShopSystem() = default;
};

struct IPiggyBankModel {
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> ProductInfos;

 protected:
  ~IPiggyBankModel() = default;
};

struct IShopModel {
  // A capsule multiplies the coins of the next award. Returns this multiplier in tenths: 15 stands for 1.5. Without a
  // capsule, returns 0 or -1.
  virtual int GachaPlayAwardAnim() const = 0;
  virtual void EndGachaPlayAwardAnim() = 0;  // the award with the capsule's coins has been shown
  // true: the capsule machine has changed, and the player hasn't seen this yet
  virtual bool NotifyGachaChange() const = 0;
  // says whether the player has already bought the offer for the first purchase
  virtual const msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() const = 0;
  virtual void FirstGiftDollar(const msg::Sub<PlatEvent::Rsp_GetDollarPur>& msg) = 0;
  virtual int CurStoreCoinGear() const = 0;  // how many coin packs the shop shows
  virtual void CurStoreCoinGear(int gear) = 0;
  virtual bool IsShowCoupon() const = 0;     // true: a coupon is active in the store
  virtual void IsShowCoupon(bool show) = 0;  // sends ShowCouponChangeEvent if this changes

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
struct RspSaveInfoEvent {  // sent with the products that the piggy bank offers
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> info;
};
struct RspChangeCouponTakeEffectEvent {};
// Sent when a sale, a coupon or the league's bonus has changed: then packs may bring another number of coins.
struct StoreGainChangeEvent {};

// --- Panel data ---

enum class EnumShopLabel { Store, Piggy, ISStore, Exchange };
struct UILobbyShopData : UIPanelData {
  int pickLabel = 0;          // the page that is open first: an EnumShopLabel
  bool isbankruptcy = false;  // true: the shop opens because the player has run out of coins
  bool isGuide = false;
  int popScene = 0;
  bool isIgnorePop = false;        // true: no pop-ups when the shop closes
  bool isWaitNextFamePop = false;  // true: the next pop-up opens one frame after the shop has closed
  bool isShowDiamond = false;
};
struct GoodsInfoPopData : UIPanelData {
  // the product that the panel's button buys; the panel lists the product's extra goods
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;
  std::string name;
  int zfSceneId = 0;
  AssetRef<Sprite> icon;
  bool needShowBuyBtn = true;
  std::int64_t totalCoin = -1;  // number of coins that the panel shows; -1: the product's own number of coins
  bool ShowGoods = false;
  float IconScale = 1;
};
struct GoodsInfoPopNormalData : UIPanelData {
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;
  std::string name;
  int zfSceneId = 0;
  std::vector<msg::Sub<PlatEvent::Pro_GoodsInfo>> pro_Goods;  // the goods that the panel lists
  bool needShowBuyBtn = true;
  std::string DisCountPrice;  // text that the panel shows instead of the price
};
