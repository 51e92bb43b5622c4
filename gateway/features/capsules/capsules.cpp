// The capsule machine. After buying coins, a player can pay the same price again to multiply these coins.

#include <numeric>
#include <sstream>

#include "api/purchase_scenes.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/gifts/gift_offers.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/shop/shop_products.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

// Name of a saved value: the next multipliers, which a test event has set.
constexpr const char* kWished = "capsule balls";
constexpr auto kScene = std::int32_t(ItemSceneID::Gacha);
constexpr std::int32_t kFirstItem = 2001, kFrom = 5;
enum Group { kHasMachine = 0, kHasNone = 1 };

struct Machine {
  std::int32_t above, upTo;       // for packs that cost more than `above` dollars, and at most `upTo`
  std::vector<std::int32_t> one;  // possible multipliers in a capsule (a ball), in tenths
  std::int32_t balls;
};
const Machine kMachines[] = {
    {0, 5, {10, 12, 15, 20}, 2}, {5, 50, {10, 12, 15, 20, 25}, 3}, {50, 1'000, {12, 15, 20, 30}, 3}};

class CapsuleMachine : public FeaturePart {
 public:
  explicit CapsuleMachine(const FeatureHost& host) : FeaturePart(host), offer_(host, "capsules"), rng_(host.seed) {
    std::int32_t item = kFirstItem;
    for (const StorePack& pack : kStorePacks) {
      if (pack.showType >= 200) continue;
      ProductInfo product{.itemID = item++, .showType = pack.showType, .scene = kScene, .price = pack.price};
      product.goods = {GoodsLists::VipPointsFor(pack.price)};
      product.props = {GoodsLists::StorePointsFor(pack.price)};
      host_.store.Sell(
          std::move(product), [this](Purchase& purchase) { Turn(purchase); },
          [this, &pack](const Player& player) { return info_.Of(player)->gochaLastPay != pack.itemID; });
    }
    host_.store.onPaid.push_back([this](Purchase& purchase) { Offer(purchase); });
    host_.store.onOrder.push_back(
        [this](const Player& player, Order& order) { order.before = *info_.Of(player)->gachaLastCoin; });
    Answer<Req_GachaCancel>(GACHA_CANCEL_PAY, [this](GatewayClient& client, Player& player, const auto&) {
      const auto info = InfoOf(player);
      info->gochaLastPay = 0;
      info_.Keep(player, *info);
      client.Send(Lobby(GACHA_CANCEL_PAY), Rsp_GachaCancel{.userGachaInfo = info});
    });
    TellAtLogin([this](const Player& player) {
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->gachaCfg = Config();
      told.info = UserCommonInfo();
      told.info->userGachaInfo = InfoOf(player);
      return told;
    });
    // Sets the multipliers of the next capsules, in tenths.
    OnWish("capsule", [this](Player& player, const Wish& wish) {
      std::string balls;
      for (const std::int64_t ball : wish.numbers) balls += std::to_string(ball) + " ";
      host_.players.SaveValue(player.userID, kWished, balls);
    });
  }

 private:
  static std::vector<msg::Sub<GachaCfg>> Config() {
    std::vector<msg::Sub<GachaCfg>> all;
    for (const Machine& machine : kMachines) {
      GachaCfg cfg{.lowMul = machine.one.front() * machine.balls,
                   .highMul = machine.one.back() * machine.balls,
                   .ballNum = machine.balls,
                   .ballLv = std::int32_t(all.size()) + 1};
      cfg.priceLimit = {machine.above, machine.upTo};
      cfg.ballMulList = {machine.one.begin(), machine.one.end()};
      all.push_back(std::move(cfg));
    }
    return all;
  }
  static int LevelFor(double price) {
    int level = 0;
    while (level + 1 < int(std::size(kMachines)) && price > kMachines[level].upTo) ++level;
    return level;
  }

  msg::Sub<UserGachaInfo> InfoOf(const Player& player) {
    auto info = info_.Of(player);
    const bool hasMachine = offer_.IsFor(player, kFrom) || !host_.players.LoadValue(player.userID, kWished).empty();
    info->gachaAB = hasMachine ? kHasMachine : kHasNone;
    return info;
  }

  void Offer(Purchase& purchase) {
    const auto info = InfoOf(purchase.player);
    if (purchase.product.scene != int(ItemSceneID::Shop) || purchase.reward.coin <= 0 || info->gachaAB != kHasMachine)
      return;
    info->gochaLastPay = *purchase.product.itemID;
    info->gachaLastCoin = *purchase.reward.coin;
    info->gachaLv = LevelFor(purchase.product.price) + 1;
    info_.Keep(purchase.player, *info);
    if (purchase.client) purchase.client->Send(Lobby(GACHA_CHANGE_EFFECT), Rsp_GachaChange{.userGachaInfo = info});
  }

  // Pays only the coins that the capsules add. The player already has the coins of the pack itself.
  void Turn(Purchase& purchase) {
    constexpr std::int64_t kOne = 10;
    const auto info = InfoOf(purchase.player);
    const auto balls = Balls(purchase);
    const std::int64_t tenths = std::accumulate(balls.begin(), balls.end(), std::int64_t(0));
    purchase.result.gachaMul = {balls.begin(), balls.end()};
    RewardInfo second;
    for (const auto& goods : purchase.reward.rewardGoods) second.rewardGoods.push_back(msg::Clone(*goods));
    host_.goods.Give(purchase.player, second);
    purchase.reward.coin = std::max<std::int64_t>(0, purchase.order.before * (tenths - kOne) / kOne);
    info->gochaLastPay = 0;
    info_.Keep(purchase.player, *info);
  }
  std::vector<std::int32_t> Balls(const Purchase& purchase) {
    std::istringstream wished(host_.players.LoadValue(purchase.player.userID, kWished));
    host_.players.SaveValue(purchase.player.userID, kWished, "");
    std::vector<std::int32_t> balls;
    for (std::int32_t ball; wished >> ball;) balls.push_back(ball);
    const Machine& machine = kMachines[LevelFor(purchase.product.price)];
    while (int(balls.size()) < machine.balls) balls.push_back(machine.one[rng_() % machine.one.size()]);
    balls.resize(std::size_t(machine.balls));
    return balls;
  }

  const GiftOffer offer_;
  const PlayerRecord<UserGachaInfo> info_{host_.players, "capsules"};
  Rng rng_;
};

}  // namespace

namespace Capsules {
void Add(const FeatureHost& host) { host.gateway.Add<CapsuleMachine>(host); }
}  // namespace Capsules
