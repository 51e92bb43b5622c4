#pragma once

#include "api/game_app.h"
#include "api/notify.h"
#include "api/shop.h"
#include "features/shop/receipts.h"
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
  bool IsShowing() const;
  bool IsPaying() const;
  Once OnceOf(const PlatEvent::ProductInfo& product) const;
  std::string WhyNot(const PlatEvent::ProductInfo& product);  // he can't buy it; empty: he can
  void HearPhone(bool isPaid, int itemID);
  void ExpectNews(bool hasLine);
  Call EndOrder(int itemID);
  void Hear(const Result& told);
  Task<> ShowPurchase(Result told, ReceiptList receipts, Call closed);
  Task<> BreakPig(Call closed);
  Task<> ShowJackpot(Result told, std::string receipt);  // that the purchase has won
  Task<> SeeAward(std::vector<std::string> receipts);
  void ShowAward(const Result& told);
  void ShowReward(const msg::Sub<PlatEvent::RewardInfo>& reward, Call then = {});  // then a key for the hunt, then that
  bool BringToMachine(const Result& told, const std::string& receipt);
  Task<> OfferCapsules(Result pack, ReceiptList receipts);
  Task<> Draw(Result capsules, Result pack);  // none: he has seen it before

  bool OpenBankruptcyShop(PopScene popScene, EnumShopLabel page);

  std::map<ItemSceneID, Show> shows_;
  std::map<ItemSceneID, AskOnce> once_;
  struct Order {
    int itemID;
    double until;  // in real time: so long nothing else is for sale
    Call closed;
    bool isPaid = false;
  };
  struct Purchase {
    ReceiptList receipts;
    Task<> shows;  // until he has seen it
  };
  std::vector<Order> orders_;        // until the phone refuses them, or the server tells of them
  std::vector<Purchase> purchases_;  // that the server has told since he came
  Receipts receipts_;
  PleaseWait wait_{*this};
  bool isBuy_ = false;
};
