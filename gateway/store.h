#pragma once
// What players buy for money. A feature puts its products on the shelves, and says what they bring beside their goods:
//
//   host.store.Sell({.itemID = 501, .scene = 9, .price = 4.99, .goods = {...}}, [](Purchase& purchase) {
//     purchase.reward.coin *= 2;
//   });
//
// What is paid is his at once and as a whole, also while he is away. He is told when he is here, or has come back.

#include <set>

#include "gateway/goods.h"

namespace PlatEvent {
struct GoodsCfg;
struct ProductInfo;
struct Rsp_NotifyPayResult;
struct StoreFreeCoinInfo;
struct StoreInfo;
}  // namespace PlatEvent

struct Purchase {
  Player& player;
  const PlatEvent::ProductInfo& product;
  PlatEvent::RewardInfo& reward;  // what he gets and sees
  PlatEvent::Rsp_NotifyPayResult& result;
  GatewayClient* client;  // none while he is away
};

class Store : public MessageTable {
 public:
  Store(Gateway& gateway, Players& players, Goods& goods);

  using Bought = std::function<void(Purchase& purchase)>;
  void Sell(PlatEvent::ProductInfo product, Bought bought = {});
  std::vector<Bought> onPaid;  // of all products, after the goods were handed over
  const std::vector<msg::Sub<PlatEvent::ProductInfo>>& Products() const { return products_; }

  // The phone's store has taken the money of that player, who may be away by now. False when there is no such product,
  // or nobody to give it to: then it must give the money back.
  bool Paid(std::int64_t userID, int itemID);
  std::int64_t Customer() const { return customer_; }  // who logged in last on this phone; 0: nobody

  // By how much a purchase of coins is multiplied: rank and VIP level, then sales and the coupon in effect.
  double Factor(const Player& player, const PlatEvent::ProductInfo& product);
  using Rate = std::function<double(const Player&)>;
  using SaleRate = std::function<double(const Player&, int currency, double price)>;
  Rate vip, rankAdd;      // none: 1 and 0
  Rate vipPoints;         // by how much the VIP points of products are multiplied; none: 1
  SaleRate sale, coupon;  // none: 0
  Rate piggySale;         // by how much the piggy bank brings more; none: 0
  std::function<msg::Sub<PlatEvent::StoreFreeCoinInfo>(const Player&)> freeCoins;

  void Overheard(GatewayClient& client, const GatewayMessage& message) override;
  void Left(GatewayClient& client) override { back_.erase(&client); }

 private:
  PlatEvent::StoreInfo ShelvesFor(const GatewayClient& client);
  void Deliver(Player& player, const PlatEvent::ProductInfo& product, const Bought& bought);
  std::vector<std::string> Untold(const Player& player);
  void KeepUntold(const Player& player, const std::vector<std::string>& results);

  Gateway& gateway_;
  Players& players_;
  Goods& goods_;
  std::vector<msg::Sub<PlatEvent::ProductInfo>> products_;
  std::map<int, Bought> bought_;
  std::int64_t customer_ = 0;
  std::set<const GatewayClient*> back_;  // who have logged in, and are not in the game yet
};

// What a product holds, as a reward.
PlatEvent::RewardInfo RewardOf(const PlatEvent::ProductInfo& product);
// Coins, diamonds, timed props and goods with an id, as they stand in configurations.
void AddTo(PlatEvent::RewardInfo& reward, const PlatEvent::GoodsCfg& goods, int times = 1);
