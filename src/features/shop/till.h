#pragma once

#include "api/game_app.h"
#include "api/till.h"
#include "features/shop/receipts.h"
#include "ui/panels/please_wait.h"

namespace PlatEvent {
struct RewardInfo;
}

struct PigPaidEvent {  // a piggy bank opens
  int itemID = 0;
};

// The way of a purchase, from the press on a price to what he sees of it.
class Till : public AbstractSystem, public ITill {
 public:
  void BuyShopItem(const Product& product, const std::string& name, int zfSceneID) override;
  void ShowPurchasesOf(ItemSceneID scene, Show show) override { shows_[scene] = std::move(show); }
  void SellsOnce(ItemSceneID scene, AskOnce ask) override { once_[scene] = std::move(ask); }
  bool GetIsBuy() const override { return isBuy_; }
  void SetIsBuy() override { isBuy_ = false; }

 private:
  using Result = msg::Sub<PlatEvent::Rsp_NotifyPayResult>;
  void OnInit() override;
  void AddShows();

  // --- An order ---
  Task<> Buy(Product product, std::string name, int scene);
  bool IsBuying() const;
  bool IsShowing() const;
  bool IsPaying() const;
  Once OnceOf(const PlatEvent::ProductInfo& product) const;
  std::string WhyNot(const PlatEvent::ProductInfo& product);  // he can't buy it; empty: he can
  int GetDiffZFSceneId(int zfSceneID);
  void HearPhone(bool isPaid, int itemID);
  void ExpectNews(bool hasLine);
  void EndOrder(int itemID);

  // --- What he sees of it ---
  void Hear(const Result& told);
  Task<> ShowPurchase(Result told, ReceiptList receipts);
  Task<> BreakPig(int itemID);
  Task<> SeeAward(std::vector<std::string> receipts);
  void ShowAward(const Result& told);
  void ShowReward(const msg::Sub<PlatEvent::RewardInfo>& reward,
                  std::function<void()> then = {});  // then a key for the hunt, then that
  bool BringToMachine(const Result& told, const std::string& receipt);
  Task<> OfferCapsules(Result pack, ReceiptList receipts);
  Task<> Draw(Result capsules, Result pack);  // none: he has seen it before

  std::map<ItemSceneID, Show> shows_;
  std::map<ItemSceneID, AskOnce> once_;
  struct Order {
    int itemID;
    double until;  // in real time: so long nothing else is for sale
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
