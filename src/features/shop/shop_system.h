#pragma once

#include "api/game_app.h"
#include "api/shop.h"

enum class ItemSceneID;
enum class PopScene;

namespace PlatEvent {
struct StoreInfo;
}

// Has the store's products, and decides which coupons are active.
class ShopSystem : public AbstractSystem, public IShopSystem {
 public:
  // --- Products ---
  Products GetShopArr(const Wanted& wanted) override;
  Product GetShopInfo(int itemID) override;
  Products InitShopArr(const Products& products, int coinGear, int diamondGear) override;
  double GetMaxCoinPriceIdx() override;
  ItemSceneID JudgeItemSceneID(int itemID) override;
  msg::Sub<PlatEvent::GachaCfg> GetNiuDanJiCfg(double price) override;

  // --- Coupons: coupons.cpp ---
  void CheckGetMaxCoupon() override;
  void CheckReset() override;
  void SavePiggyCoupon(int subPropID) override;
  void AutoChooseCoupon() override;
  void CheckCouponReset() override;

  bool IsPigFull() override;

  // --- Pop-ups: shop_judge.cpp ---
  bool ShowForBankrupt(PopScene at);
  bool ShowPiggyForBankrupt(PopScene at);
  bool ShowCoupon(PopScene at);
  bool ShowPiggyCoupon(PopScene at);
  bool ShowCapsules(PopScene at);
  bool ShowCapsulesNews(PopScene at);

 private:
  void OnInit() override;
  void UpdateProducts(const PlatEvent::StoreInfo& update);

  bool OpenBankruptcyShop(PopScene popScene, EnumShopLabel page);
};
