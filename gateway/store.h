#pragma once
// What players buy for money. A feature puts its products on the shelves, and says what they bring beside their goods:
//
//   host.store.Sell({.itemID = 501, .scene = 9, .price = 4.99, .goods = {...}}, [](Purchase& purchase) {
//     purchase.reward.coin *= 2;
//   });
//
// Coins are those that a beginner gets. Whoever has climbed gets more, so that they are worth as many spins to him.
//
// What is paid is his at once and as a whole, also while he is away. He is told when he is here, or has come back,
// until the game says that he has seen it.
//
// What he can have only once, or for a time, says so. Then no order for it begins, and nothing is paid. What has been
// ordered rightly and is his by another way when the money comes, or is over, becomes coins:
//
//   host.store.Sell(std::move(pass), [this](Purchase& purchase) { pass_.Open(purchase, Pass::kGold); },
//                   [this](Player& player) { return pass_.Has(player, Pass::kGold); });

#include <set>

#include "gateway/goods.h"

namespace PlatEvent {
struct GoodsCfg;
struct ProductInfo;
struct Rsp_NotifyPayResult;
struct StoreFreeCoinInfo;
struct StoreInfo;
}  // namespace PlatEvent

// What a purchase brings is settled when it begins: he is paid what he was shown, whatever happens until the money is
// there.
struct Order {
  std::int64_t userID = 0, at = 0;           // who began it, and when, by the server's clock in milliseconds
  msg::Sub<PlatEvent::ProductInfo> product;  // as it is for him; none: there is no such product, or nobody to buy it
  double factor = 1, sale = 0;  // by how much coins are multiplied, and by how much diamonds; 0: there is no sale
  double pig = 0;               // by how much the piggy bank brings more
  std::int64_t again = 0, jackpot = 0;  // coins of a win that comes once more with it, and of all his jackpots by then
  std::int64_t before = 0;              // coins of his purchase before it, which capsules multiply
  std::int32_t card = 0;                // of bingo, on which he goes on with it
};

struct Purchase {
  Player& player;
  const PlatEvent::ProductInfo& product;
  PlatEvent::RewardInfo& reward;  // what he gets and sees
  PlatEvent::Rsp_NotifyPayResult& result;
  GatewayClient* client;  // none while he is away
  const Order& order;
};

class Store : public MessageTable {
 public:
  Store(Gateway& gateway, Players& players, Goods& goods);

  using Bought = std::function<void(Purchase& purchase)>;
  using Asked = std::function<bool(Player& player)>;
  void Sell(PlatEvent::ProductInfo product, Bought bought = {}, Asked isGone = {});
  // In place of what he can't get any more: as many as the store sells for that price.
  void GiveCoins(Purchase& purchase) const;
  std::vector<Bought> onPaid;  // of all products, after the goods were handed over
  const std::vector<msg::Sub<PlatEvent::ProductInfo>>& Products() const { return products_; }

  Order Begin(std::int64_t userID, int itemID);
  // The phone's store has taken the money of that player, who may be away by now. False when there is no such product,
  // or nobody to give it to: then it must give the money back.
  bool Paid(const Order& order);
  bool Paid(std::int64_t userID, int itemID) { return Paid(Begin(userID, itemID)); }
  std::int64_t Customer() const { return customer_; }  // who logged in last on this phone; 0: nobody

  // By how much a purchase of coins is multiplied: rank and VIP level, then sales and the coupon in effect.
  double Factor(const Player& player, const PlatEvent::ProductInfo& product);
  using Rate = std::function<double(const Player&)>;
  using SaleRate = std::function<double(const Player&, int currency, double price)>;
  Rate vip, rankAdd;      // none: 1 and 0
  Rate vipPoints;         // by how much the VIP points of products are multiplied; none: 1
  SaleRate sale, coupon;  // none: 0
  Rate piggySale;         // by how much it adds to the piggy bank; none: 0
  std::function<double(const Player&, int itemID)> piggyGain;             // what else that pig brings more
  std::vector<std::function<void(const Player&, Order& order)>> onOrder;  // what else is settled then
  std::function<msg::Sub<PlatEvent::StoreFreeCoinInfo>(const Player&)> freeCoins;

  void Overheard(GatewayClient& client, const GatewayMessage& message) override;
  void Left(GatewayClient& client) override;

 private:
  PlatEvent::StoreInfo ShelvesFor(const GatewayClient& client);
  msg::Sub<PlatEvent::ProductInfo> For(const Player& player, const PlatEvent::ProductInfo& product);
  void Deliver(Player& player, const Order& order);

  using Result = msg::Sub<PlatEvent::Rsp_NotifyPayResult>;
  std::string NextReceipt(const Player& player);
  void Tell(GatewayClient& client, const PlatEvent::Rsp_NotifyPayResult& result);
  std::vector<Result> Untold(const Player& player);
  void KeepUntold(const Player& player, const std::vector<Result>& results);

  Gateway& gateway_;
  Players& players_;
  Goods& goods_;
  std::vector<msg::Sub<PlatEvent::ProductInfo>> products_;
  struct Sold {
    Bought bought;
    Asked isGone;
  };
  std::map<int, Sold> sold_;
  std::int64_t customer_ = 0;
  std::set<const GatewayClient*> back_;                            // who have logged in, and are not in the game yet
  std::map<const GatewayClient*, std::vector<std::string>> told_;  // receipts of what each has not seen yet
};

// What a product holds, as a reward.
PlatEvent::RewardInfo RewardOf(const PlatEvent::ProductInfo& product);
// Coins, diamonds, timed props and goods with an id, as they stand in configurations.
void AddTo(PlatEvent::RewardInfo& reward, const PlatEvent::GoodsCfg& goods, int times = 1);
