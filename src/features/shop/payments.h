#pragma once

#include "api/game_app.h"
#include "api/payments.h"
#include "features/shop/receipts.h"
#include "ui/panels/blocking_request.h"

namespace PlatEvent {
struct RewardInfo;
}

struct PigPaidEvent {  // a piggy bank has been bought, and opens
  int itemID = 0;
};

// Handles purchases, from the press on a price to the award.
class Payments : public AbstractSystem, public IPayments {
 public:
  void BuyShopItem(const Product& product, const std::string& name, int zfSceneID) override;
  void ShowPurchasesOf(ItemSceneID scene, Show show) override { shows_[scene] = std::move(show); }
  void RegisterOneTimeProducts(ItemSceneID scene, AskOnce ask) override { once_[scene] = std::move(ask); }
  bool GetIsBuy() const override { return isBuy_; }
  void SetIsBuy() override { isBuy_ = false; }

 private:
  using Result = msg::Sub<PlatEvent::Rsp_NotifyPayResult>;
  void OnInit() override;
  void AddShows();

  // --- Orders ---
  Task<> Buy(Product product, std::string name, int scene);
  bool IsBuying() const;
  bool IsShowing() const;
  bool IsPaying() const;
  OneTimeProduct OnceOf(const PlatEvent::ProductInfo& product) const;
  std::string RefusalReason(const PlatEvent::ProductInfo& product);  // why the product can't be bought; empty: it can
  int GetDiffZFSceneId(int zfSceneID);
  void TakePhoneReply(bool isPaid, int itemID);
  void ExtendOrders(bool hasLine);
  void EndOrder(int itemID);

  // --- Showing purchases ---
  void TakePurchase(const Result& report);
  Task<> ShowPurchase(Result report, ReceiptList receipts);
  Task<> BreakPig(int itemID);
  Task<> SeeAward(std::vector<std::string> receipts);
  void ShowAward(const Result& report);
  void ShowReward(const msg::Sub<PlatEvent::RewardInfo>& reward,
                  std::function<void()> then = {});  // shows the reward, then a treasure key, then calls `then`
  bool BringToMachine(const Result& report, const std::string& receipt);
  Task<> OfferCapsules(Result pack, ReceiptList receipts);
  Task<> Draw(Result capsules, Result pack);  // `pack`: null if it has been shown before

  std::map<ItemSceneID, Show> shows_;
  std::map<ItemSceneID, AskOnce> once_;
  struct Order {
    int itemID;
    double until;  // until this real time, nothing else can be bought
    bool isPaid = false;
  };
  struct Purchase {
    ReceiptList receipts;
    Task<> shows;  // runs until the purchase has been seen
  };
  std::vector<Order> orders_;        // neither refused by the phone's store nor reported by the server yet
  std::vector<Purchase> purchases_;  // reported by the server since the login
  Receipts receipts_;
  BlockingRequest wait_{*this};
  bool isBuy_ = false;
};
