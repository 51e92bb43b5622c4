#pragma once
// What players buy for money. A feature offers its products by Sell. Its function is called for each purchase, and can
// change the reward:
//
//   host.store.Sell({.itemID = 501, .scene = 9, .price = 4.99, .goods = {GoodsLists::SoldCoins(500'000)}},
//                   [](Purchase& purchase) { purchase.reward.coin *= 2; });
//
// The coins in `goods` are the amount for a player at level 1. Players at higher levels get more, for the same price.
//
// A second function returns true when the player can't order the product any more, such as a pass that is sold once:
//
//   host.store.Sell(std::move(pass), [this](Purchase& purchase) { pass_.Open(purchase, Pass::kGold); },
//                   [this](Player& player) { return pass_.Has(player, Pass::kGold); });
//
// If this happens between order and payment, the first function must give coins instead (GiveCoins).

#include <set>

#include "gateway/goods.h"

namespace PlatEvent {
struct GoodsCfg;
struct ProductInfo;
struct Rsp_NotifyPayResult;
struct StoreFreeCoinInfo;
struct StoreInfo;
}  // namespace PlatEvent

// What a purchase will bring. This is decided when the order begins, so that the player gets what the page has shown.
struct Order {
  std::int64_t userID = 0, at = 0;  // the buyer's ID; when the order began, in milliseconds of the gateway's time
  // the product with the amounts for this player; null if the product or the player doesn't exist
  msg::Sub<PlatEvent::ProductInfo> product;
  //  - `factor`: multiplies the product's coins
  //  - `sale`: multiplies the product's diamonds during a sale; 0 without a sale
  double factor = 1, sale = 0;
  double pig = 0;  // what is added to the piggy bank's coins, as a fraction: 0.1 adds 10 %
  //  - `again`: coins of an earlier win, which a special offer pays a second time
  //  - `jackpot`: total of the jackpots won by purchases, including this purchase; 0 if this purchase wins none
  std::int64_t again = 0, jackpot = 0;
  // Coins of the player's previous purchase. Products called capsules pay a multiple of these coins.
  std::int64_t before = 0;
  std::int32_t card = 0;  // ID of the bingo card that gets the bought spins
};

struct Purchase {
  Player& player;
  const PlatEvent::ProductInfo& product;
  PlatEvent::RewardInfo& reward;  // what the player gets and sees
  PlatEvent::Rsp_NotifyPayResult& result;
  GatewayClient* client;  // null while the player is offline
  const Order& order;
};

class Store : public MessageTable {
 public:
  Store(Gateway& gateway, Players& players, Goods& goods);

  using Bought = std::function<void(Purchase& purchase)>;
  using Asked = std::function<bool(Player& player)>;
  void Sell(PlatEvent::ProductInfo product, Bought bought = {}, Asked isGone = {});
  // Gives coins instead of a product that is no longer available: as many as the store sells for the same price.
  void GiveCoins(Purchase& purchase) const;
  std::vector<Bought> onPaid;  // called for each paid product, after the function `bought` that was passed to Sell
  const std::vector<msg::Sub<PlatEvent::ProductInfo>>& Products() const { return products_; }

  Order Begin(std::int64_t userID, int itemID);
  // Delivers a paid order, also to an offline player. Returns false if the phone's store must give the money back.
  bool Paid(const Order& order);
  bool Paid(std::int64_t userID, int itemID) { return Paid(Begin(userID, itemID)); }
  std::int64_t Customer() const { return customer_; }  // ID of the player who logged in last; 0: nobody

  // Returns the factor for the coins of a purchase: (`vip` + `rankAdd`) * (`sale` + `coupon`). These functions are
  // below.
  double Factor(const Player& player, const PlatEvent::ProductInfo& product);
  using Rate = std::function<double(const Player&)>;
  using SaleRate = std::function<double(const Player&, int currency, double price)>;
  // Factors for the coins of a purchase:
  //  - `vip`: the VIP tier's factor; 1 if empty
  //  - `rankAdd`: what the league adds to this factor; 0 if empty
  Rate vip, rankAdd;
  Rate vipPoints;  // factor for the VIP points of products; if empty: 1
  // More factors for the coins of a purchase:
  //  - `sale`: the running sale's factor; 0 without a sale
  //  - `coupon`: what the active coupon adds to this factor
  SaleRate sale, coupon;
  Rate piggySale;  // what a sale adds to the coins of the piggy bank, as a fraction; if empty: 0
  // what a feature adds to the coins of the piggy bank `itemID`, as a fraction
  std::function<double(const Player&, int itemID)> piggyGain;
  // Called when an order begins. Features set their own fields of the order, such as `card`.
  std::vector<std::function<void(const Player&, Order& order)>> onOrder;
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
  std::vector<Result> Unseen(const Player& player);
  void KeepUnseen(const Player& player, const std::vector<Result>& results);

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
  std::set<const GatewayClient*> loggedIn_;  // clients that have logged in, but haven't requested the lobby's data yet
  // receipts of purchases that the game was told about, but that the player hasn't seen yet
  std::map<const GatewayClient*, std::vector<std::string>> sent_;
};

// Converts the content of a product into a reward.
PlatEvent::RewardInfo RewardOf(const PlatEvent::ProductInfo& product);
// Adds goods to a reward. Their number is multiplied by `times`.
void AddTo(PlatEvent::RewardInfo& reward, const PlatEvent::GoodsCfg& goods, int times = 1);
