#pragma once

#include "api/notify.h"
#include "api/shop.h"
#include "ui/popup/pop_scene_manager.h"

// The store's products, the way of a purchase, and which coupons are in effect.
class ShopSystem : public AbstractSystem, public IShopSystem, public IPopJudge {
 public:
  // --- Products ---
  Products GetShopArr(const Wanted& wanted) override;
  Product GetShopInfo(int itemID) override;
  Products InitShopArr(const Products& products, int coinGear, int diamondGear) override;
  double GetMaxCoinPriceIdx() override;
  ItemSceneID JudgeItemSceneID(int itemID) override;
  msg::Sub<PlatEvent::GachaCfg> GetNiuDanJiCfg(double price) override;

  // --- Purchases: purchases.cpp ---
  void BuyShopItem(const Product& product, const std::string& name, int zfSceneID, std::function<void()> closed,
                   bool diffInGame) override;
  int GetDiffZFSceneId(int zfSceneID) override;
  void ShowPurchasesOf(ItemSceneID scene, Show show) override { shows_[scene] = std::move(show); }
  bool GetIsBuy() const override { return isBuy_; }
  void SetIsBuy() override { isBuy_ = false; }

  // --- Coupons: coupons.cpp ---
  void CheckGetMaxCoupon() override;
  void CheckReset() override;
  void SavePiggyCoupon(int subPropID) override;
  void AutoChooseCoupon() override;
  void CheckCouponReset() override;

  bool IsPigFull() override;

  // --- What shows by itself: shop_judge.cpp ---
  std::span<const std::string_view> BindUI() const override;
  bool PopSceneCondition(PopScene popScene, std::string_view UIPanelName, int giftID) override;
  void RegisterToPopScene() override;

 private:
  void OnInit() override;

  using Result = msg::Sub<PlatEvent::Rsp_NotifyPayResult>;
  using Call = std::function<void()>;
  void AddShows();
  void ShowResult(const Result& result);
  void ShowReward(const Result& result, Call then = {});  // then a key for the hunt, then `then`
  void ShowPack(const Result& result);
  void ShowPiggy(const Result& result);
  void ShowOther(const Result& result);

  bool OpenBankruptcyShop(PopScene popScene, EnumShopLabel page);

  std::map<ItemSceneID, Show> shows_;
  Call closed_;  // of the latest purchase
  bool isBuy_ = false;
};
