#pragma once

#include "api/game_app.h"
#include "api/payments.h"
#include "features/shop/receipts.h"
#include "ui/panels/blocking_request.h"

namespace PlatEvent {
struct RewardInfo;
}

struct PigPaidEvent {  // Sent when a piggy bank has been bought. The store then shows the pig breaking.
  int itemID = 0;
};

// Handles purchases, from the press on a price to the award.
class Payments : public AbstractSystem, public IPayments {
 public:
  void BuyShopItem(const Product& product, const std::string& name, int zfSceneID) override;
  void ShowPurchasesOf(ItemSceneID scene, Show show) override { shows_[scene] = std::move(show); }
  void RegisterOneTimeProducts(ItemSceneID scene, OneTimeRule ask) override { once_[scene] = std::move(ask); }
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
  // Returns a message that says why the product can't be bought, or an empty text if it can be bought.
  std::string RefusalReason(const PlatEvent::ProductInfo& product);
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
  // Shows the reward, then the treasure key that comes with each purchase. Then calls `then`.
  void ShowReward(const msg::Sub<PlatEvent::RewardInfo>& reward, std::function<void()> then = {});
  bool BringToMachine(const Result& report, const std::string& receipt);
  Task<> OfferCapsules(Result pack, ReceiptList receipts);
  // Lets the player open the bought capsules, then shows the award.
  // `pack`: the pack that the capsules multiply; null if the pack's own award was shown earlier
  Task<> Draw(Result capsules, Result pack);

  std::map<ItemSceneID, Show> shows_;
  std::map<ItemSceneID, OneTimeRule> once_;
  struct Order {
    int itemID;
    double until;  // time until which this order blocks other purchases, in real seconds
    bool isPaid = false;
  };
  struct Purchase {
    ReceiptList receipts;
    Task<> shows;  // the routine that shows the purchase; done when the player has seen the award
  };
  // orders whose payment is running: until the phone's store refuses them, or the server reports the purchase
  std::vector<Order> orders_;
  std::vector<Purchase> purchases_;  // purchases that the server has reported since the login
  Receipts receipts_;
  BlockingRequest wait_{*this};
  bool isBuy_ = false;
};
