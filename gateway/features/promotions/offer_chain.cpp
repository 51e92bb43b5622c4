// A chain of offers without an end, some of them free. Each opens the next one.

#include "base/numbers.h"
#include "gateway/features/activities.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr CLevel kKind = CLevel::InfiShop;
constexpr int kShown = 3;
constexpr std::int32_t kScene = 7, kFirstItem = 701, kKeys = 30002, kFree = 0;
constexpr const char* kPaid = "paid offer";  // the order of the one that he has paid for, and not taken yet

struct Offer {
  double price;  // 0: free
  std::int64_t coins, diamonds;
  std::chrono::minutes doubleExp;
  int keys;
};
constexpr Offer kOffers[] = {{0, 150'000},     {0, 300'000, 0, 15min},          {1.99, 8'000'000, 50},
                             {0, 0, 30},       {4.99, 25'000'000, 0, 60min},    {0, 600'000},
                             {0, 400'000, 20}, {9.99, 60'000'000, 200, 0min, 1}};

std::int32_t ItemOf(int place) { return kOffers[place].price > 0 ? kFirstItem + place : kFree; }
std::vector<msg::Sub<GoodsCfg>> GoodsOf(const Offer& offer, const Player& player) {
  std::vector<msg::Sub<GoodsCfg>> goods;
  if (offer.coins > 0) goods.push_back(GoodsLists::Coins(offer.coins * player.packWorth));
  if (offer.diamonds > 0) goods.push_back(GoodsLists::Diamonds(offer.diamonds));
  if (offer.doubleExp > 0min) goods.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, offer.doubleExp));
  if (offer.keys > 0) goods.push_back(GoodsLists::Thing(kKeys, offer.keys));
  return goods;
}
// Orders begin at 1. One that is paid for is free from then on.
ActiveCEndLessCfg Config(const Player& player, int paidOrder) {
  ActiveCEndLessCfg cfg;
  for (int place = 0; place < int(std::size(kOffers)); ++place) {
    EndlessCfg offer{.productID = place + 1 == paidOrder ? kFree : ItemOf(place), .order = place + 1};
    offer.goodsCfg = GoodsOf(kOffers[place], player);
    cfg.endlessCfg.push_back(std::move(offer));
  }
  return cfg;
}
EndlessActiveData From(int order) {
  EndlessActiveData chain;
  for (int i = 0; i < kShown; ++i) chain.orderList.push_back((order - 1 + i) % int(std::size(kOffers)) + 1);
  return chain;
}

class OfferChain : public ActivityPart {
 public:
  explicit OfferChain(const FeatureHost& host) : ActivityPart(host) {
    Activities::Make(kKind,
                     {.config =
                          [host](const Player& player) {
                            return msg::Serialize(Config(player, int(host.players.Number(player.userID, kPaid))));
                          },
                      .standing = [] { return msg::Serialize(From(1)); }});
    for (int place = 0; place < int(std::size(kOffers)); ++place) {
      const Offer& offer = kOffers[place];
      if (offer.price == 0) continue;
      ProductInfo product{.itemID = ItemOf(place), .showType = 1, .scene = kScene, .price = offer.price};
      product.goods = {GoodsLists::VipPointsFor(offer.price)};
      host_.store.Sell(
          std::move(product),
          [this, order = place + 1](Purchase& purchase) {
            if (IsPaid(purchase.player)) return host_.store.GiveCoins(purchase);
            host_.players.SetNote(purchase.player.userID, kPaid, std::to_string(order));
            activities_.Configure(purchase.player);
          },
          [this, order = place + 1](const Player& player) { return IsPaid(player) || !IsNext(player, order); });
    }
    OnCollect(kKind, [this](GatewayClient& client, Player& player, const Req_CollectActiveReward& request) {
      Take(client, player, request.order);
    });
  }

  // What he has paid for and not taken comes by itself once he is back.
  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    constexpr double kUntilHeSees = 5;
    if (message.id != MessageId{vexosdk::CMD_ID_PRIVATE, GET_PLAT_INFO}) return;
    client.After(kUntilHeSees, [this, &client] {
      Player* const player = host_.players.Of(client);
      const std::string paid = player ? host_.players.Note(player->userID, kPaid) : "";
      if (!paid.empty()) host_.gateway.AsOne(&client, [&] { Take(client, *player, NumberOr<int>(paid)); });
    });
  }

 private:
  bool IsPaid(const Player& player) const { return !host_.players.Note(player.userID, kPaid).empty(); }
  bool IsNext(const Player& player, int order) {
    const auto chain = activities_.Standing<EndlessActiveData>(player, kKind);
    return chain && !chain->orderList.empty() && chain->orderList[0] == order;
  }
  void Take(GatewayClient& client, Player& player, int order) {
    if (order < 1 || order > int(std::size(kOffers))) return;
    const bool isFirst = IsNext(player, order);
    const bool isPaid = host_.players.Note(player.userID, kPaid) == std::to_string(order);  // his after its end, too
    if (!isFirst && !isPaid) {
      if (const auto chain = activities_.Standing<EndlessActiveData>(player, kKind))
        activities_.Change(player, kKind, *chain);  // he has not heard of his last one
      return;
    }
    const Offer& offer = kOffers[std::size_t(order) - 1];
    if (offer.price > 0 && !isPaid) return;
    host_.players.SetNote(player.userID, kPaid, "");
    activities_.Configure(player);
    if (isFirst) activities_.Change(player, kKind, From(order + 1));
    RewardInfo reward;
    for (const auto& goods : GoodsOf(offer, player)) AddTo(reward, *goods);
    host_.goods.Give(player, reward);
    Award(client, kKind, std::move(reward));
  }
};

}  // namespace

void AddOfferChain(const FeatureHost& host) { host.gateway.Add<OfferChain>(host); }
