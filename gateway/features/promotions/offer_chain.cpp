// An endless chain of offers, some of them free. Taking an offer unlocks the next one.

#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "base/numbers.h"
#include "gateway/features/activities.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/play/wishes.h"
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
constexpr int kShownOffers = 3;
constexpr auto kScene = std::int32_t(ItemSceneID::InfiShop);
constexpr std::int32_t kFirstItem = 701, kKeys = Define::C_Common::GoodsID::ShopTreasure, kFree = 0;

struct Offer {
  double price;  // in dollars; 0: free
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
// Returns the chain's configuration for the game. An offer's `order` is its position in the chain, counted from 1.
ActiveCEndLessCfg Config(const Player& player) {
  ActiveCEndLessCfg cfg;
  for (int place = 0; place < int(std::size(kOffers)); ++place) {
    EndlessCfg offer{.productID = ItemOf(place), .order = place + 1};
    offer.goodsCfg = GoodsOf(kOffers[place], player);
    cfg.endlessCfg.push_back(std::move(offer));
  }
  return cfg;
}
EndlessActiveData From(int order) {
  EndlessActiveData chain;
  for (int i = 0; i < kShownOffers; ++i) chain.orderList.push_back((order - 1 + i) % int(std::size(kOffers)) + 1);
  return chain;
}

class OfferChain : public ActivityPart {
 public:
  explicit OfferChain(const FeatureHost& host) : ActivityPart(host) {
    Activities::Make(kKind, {.config = [](const Player& player) { return msg::Serialize(Config(player)); },
                             .standing = [] { return msg::Serialize(From(1)); }});
    for (int place = 0; place < int(std::size(kOffers)); ++place) {
      const Offer& offer = kOffers[place];
      if (offer.price == 0) continue;
      ProductInfo product{.itemID = ItemOf(place), .showType = 1, .scene = kScene, .price = offer.price};
      product.goods = {GoodsLists::VipPointsFor(offer.price)};
      host_.store.Sell(
          std::move(product),
          [this, &offer, order = place + 1](Purchase& purchase) {
            for (const auto& goods : GoodsOf(offer, purchase.player)) AddTo(purchase.reward, *goods);
            if (IsNext(purchase.player, order)) activities_.Change(purchase.player, kKind, From(order + 1));
          },
          [this, order = place + 1](const Player& player) { return !IsNext(player, order); });
    }
    OnCollect(kKind, [this](GatewayClient& client, Player& player, const Req_CollectActiveReward& request) {
      Take(client, player, request.order);
    });
    Before(GET_PLAT_INFO, &OfferChain::SendPaid);
    OnWish("offers", [this](Player& player, const Wish& wish) {
      activities_.Change(player, kKind, From(int(std::clamp<std::int64_t>(wish.Number(), 1, std::size(kOffers)))));
    });
  }

 private:
  bool IsNext(const Player& player, int order) {
    const auto chain = activities_.Standing<EndlessActiveData>(player, kKind);
    return chain && !chain->orderList.empty() && chain->orderList[0] == order;
  }
  // Sends a paid offer by mail if it wasn't collected. Only players from older versions have such offers.
  void SendPaid(const Player& player) {
    constexpr const char* kPaidNote = "paid offer";
    const auto order = int(host_.players.Number(player.userID, kPaidNote));
    if (order < 1 || order > int(std::size(kOffers))) return;
    host_.players.SaveValue(player.userID, kPaidNote, "");
    if (IsNext(player, order)) activities_.Change(player, kKind, From(order + 1));
    RewardInfo paid;
    for (const auto& goods : GoodsOf(kOffers[order - 1], player)) AddTo(paid, *goods);
    Mailbox(host_).Send(player, "Treasure Trail", "Here is the offer you bought.", paid);
  }
  // Gives the next offer, if it is free. Paid offers are given with their purchase.
  void Take(GatewayClient& client, Player& player, int order) {
    if (!IsNext(player, order)) {
      if (const auto chain = activities_.Standing<EndlessActiveData>(player, kKind))
        // Sends the chain again, as the game hasn't received the last change.
        activities_.Change(player, kKind, *chain);
      return;
    }
    const Offer& offer = kOffers[std::size_t(order) - 1];
    if (offer.price > 0) return;
    activities_.Change(player, kKind, From(order + 1));
    RewardInfo reward;
    for (const auto& goods : GoodsOf(offer, player)) AddTo(reward, *goods);
    host_.goods.Give(player, reward);
    Award(client, kKind, std::move(reward));
  }
};

}  // namespace

void AddOfferChain(const FeatureHost& host) { host.gateway.Add<OfferChain>(host); }
