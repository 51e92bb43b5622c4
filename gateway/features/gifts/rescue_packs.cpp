// Packs for players who have run out of coins. Each time the player refuses them, the next packs are larger.

#include "api/purchase_scenes.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/gifts/gift_offers.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/pack_coins.h"

using namespace PlatEvent;

namespace {

constexpr const char* kNote = "rescueGear";
constexpr auto kScene = std::int32_t(ItemSceneID::BrokeGift);
constexpr std::int32_t kGears = 3, kFirstItem = 1901;

struct Pack {
  double price;
  std::int64_t base;  // coins before the gear's multiplier
};
constexpr Pack kPacks[] = {{1.99, 3'000'000}, {4.99, 7'500'000}, {9.99, 15'000'000}, {13.99, 25'500'000}};
constexpr double kTimes[kGears] = {2, 2.5, 3};

class RescuePacks : public FeaturePart {
 public:
  explicit RescuePacks(const FeatureHost& host) : FeaturePart(host), offer_(host, "rescue") {
    for (int gear = 0; gear < kGears; ++gear) {
      BrokenPackGear row{.gear = gear + 1};
      for (const Pack& pack : kPacks) {
        const std::int64_t coins = std::int64_t(double(pack.base) * kTimes[gear]);
        const std::int32_t item = kFirstItem + std::int32_t(gear * std::size(kPacks) + row.brokenPack.size());
        ProductInfo product{.itemID = item, .showType = gear + 1, .scene = kScene, .price = pack.price};
        product.goods = {GoodsLists::SoldCoins(coins), GoodsLists::VipPointsFor(pack.price)};
        product.props = {GoodsLists::Coins(coins), GoodsLists::StorePointsFor(pack.price)};
        host_.store.Sell(std::move(product), [](Purchase& purchase) {
          purchase.reward.coin = PackCoins(purchase.reward.coin, purchase.order.factor);
        });
        row.brokenPack.push_back(BrokenPack{.gear = gear + 1, .itemID = item, .originCoin = pack.base});
      }
      gears_.push_back(std::move(row));
    }
    Answer<Req_CloseBrokenPack>(CLOSE_BROKEN_PACK_INFO, [this](GatewayClient& client, Player& player, const auto&) {
      const std::int32_t next = std::min(kGears, GearOf(player) + 1);
      host_.players.SaveValue(player.userID, kNote, std::to_string(next));
      client.Send(Lobby(CLOSE_BROKEN_PACK_INFO), Rsp_CloseBrokenPack{.brokenGear = next});
    });
    TellAtLogin([this](const Player& player) {
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->brokenPackCfg = BrokenPackCfg();
      if (offer_.IsFor(player, 1)) told.cfg->brokenPackCfg->brokenPackGear = GearsFor(player);
      told.info = UserCommonInfo();
      told.info->userBrokenPackInfo = UserBrokenPackInfo{.brokenGear = GearOf(player)};
      return told;
    });
  }

 private:
  std::int32_t GearOf(const Player& player) { return std::int32_t(host_.players.Number(player.userID, kNote, 1)); }

  std::vector<msg::Sub<BrokenPackGear>> GearsFor(const Player& player) const {
    std::vector<msg::Sub<BrokenPackGear>> gears;
    for (const auto& gear : gears_) {
      gears.push_back(msg::Clone(*gear));
      for (const auto& pack : gears.back()->brokenPack) pack->originCoin = pack->originCoin * player.packWorth;
    }
    return gears;
  }

  const GiftOffer offer_;
  std::vector<msg::Sub<BrokenPackGear>> gears_;
};

}  // namespace

void AddRescuePacks(const FeatureHost& host) { host.gateway.Add<RescuePacks>(host); }
