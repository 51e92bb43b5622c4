#pragma once

#include "api/game_app.h"
#include "api/notify.h"
#include "api/shop.h"
#include "ui/panels/please_wait.h"

enum class ItemSceneID;
enum class PopScene;

namespace PlatEvent {
struct StoreInfo;
}

// The store's products, the way of a purchase, and which coupons are in effect.
class ShopSystem : public AbstractSystem, public IShopSystem {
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
  void SellsOnce(ItemSceneID scene, AskOnce ask) override { once_[scene] = std::move(ask); }
  void Saw(const PlatEvent::Rsp_NotifyPayResult& result);  // he has been shown what he has bought
  bool GetIsBuy() const override { return isBuy_; }
  void SetIsBuy() override { isBuy_ = false; }

  // --- Coupons: coupons.cpp ---
  void CheckGetMaxCoupon() override;
  void CheckReset() override;
  void SavePiggyCoupon(int subPropID) override;
  void AutoChooseCoupon() override;
  void CheckCouponReset() override;

  bool IsPigFull() override;

  // --- When the store and its offers show by themselves: shop_judge.cpp ---
  bool ShowForBankrupt(PopScene at);
  bool ShowPiggyForBankrupt(PopScene at);
  bool ShowCoupon(PopScene at);
  bool ShowPiggyCoupon(PopScene at);
  bool ShowCapsules(PopScene at);
  bool ShowCapsulesNews(PopScene at);

 private:
  void OnInit() override;
  void TakeShelves(const PlatEvent::StoreInfo& told);

  using Result = msg::Sub<PlatEvent::Rsp_NotifyPayResult>;
  using Call = std::function<void()>;
  void AddShows();
  Task<> Buy(Product product, std::string name, int scene, Call closed);
  bool IsBuying() const;
  Once OnceOf(const PlatEvent::ProductInfo& product) const;
  std::string WhyNot(const PlatEvent::ProductInfo& product);  // he can't buy it; empty: he can
  void HearPhone(bool isPaid, int itemID);
  void ExpectNews();
  Call EndOrder(int itemID);
  bool IsShowing() const;
  Task<> ShowResult(Result result);
  bool IsKnown(const PlatEvent::Rsp_NotifyPayResult& told);
  void TellSeen();
  Task<> SawAfter(Ref<UIPanel> award, Result result);
  Task<> ShowJackpot(const PlatEvent::Rsp_NotifyPayResult& result);  // that the purchase has won
  Task<> BreakPig(Call closed);
  void ShowReward(const Result& result, Call then = {});  // then a key for the hunt, then `then`
  void ShowPack(const Result& result);
  Task<> OfferCapsules(Result result, Call afterwards);
  void ShowOther(const Result& result);

  bool OpenBankruptcyShop(PopScene popScene, EnumShopLabel page);

  std::map<ItemSceneID, Show> shows_;
  std::map<ItemSceneID, AskOnce> once_;
  struct Order {
    int itemID;
    double until;  // in real time: so long nothing else is for sale
    Call closed;
    bool isPaid = false;
  };
  std::vector<Order> orders_;                         // until the phone refuses them, or the server tells of them
  std::vector<std::weak_ptr<const Result>> results_;  // each lives until it has been seen
  Result offered_;                                    // the pack that capsules multiply, until he has seen it
  std::set<std::string> seen_;                        // their receipts
  std::vector<std::string> told_;                     // on this line, in their order, and not yet said to be seen
  int logins_ = 0;                                    // what was told before the last one is shown no more
  PleaseWait wait_{*this};
  bool isBuy_ = false;
};
