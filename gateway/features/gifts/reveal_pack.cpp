// The limited gift: the player picks one of three hidden packs, and has a few hours to buy it.

#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/gifts/gift_offers.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;

namespace {

constexpr std::int64_t kOfferTime = 4 * kHourMillis;
constexpr auto kScene = std::int32_t(ItemSceneID::LimitGift);
constexpr std::int32_t kMinLevel = 10;

struct Pack {
  std::int32_t itemID, showType;
  double price, times;
  std::int64_t base;  // coins that the store sells for the same price
};
constexpr Pack kPacks[] = {
    {1301, 1, 1.99, 2.5, 3'000'000}, {1302, 2, 4.99, 3, 8'000'000}, {1303, 3, 9.99, 4, 18'000'000}};

class RevealPack : public FeaturePart {
 public:
  explicit RevealPack(const FeatureHost& host) : FeaturePart(host), offer_(host, "reveal") {
    for (const Pack& pack : kPacks) {
      ProductInfo product{.itemID = pack.itemID, .showType = pack.showType, .scene = kScene, .price = pack.price};
      product.goods = {GoodsLists::SoldCoins(std::int64_t(double(pack.base) * pack.times)),
                       GoodsLists::VipPointsFor(pack.price)};
      host_.store.Sell(std::move(product), [this](Purchase& purchase) { chosen_.Forget(purchase.player); });
    }
    Answer<Req_GetLimitedTimePack>(GET_LIMITED_TIME_PACK,
                                   [this](GatewayClient& client, Player& player, const auto& request) {
                                     client.Send(Lobby(GET_LIMITED_TIME_PACK), *Choose(player, request.choose));
                                   });
    TellAtLogin([this](const Player& player) {
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->ltPackCfg =
          LimitedTimePackCfg{.deadLineCfg = kOfferTime, .ejectLVCfg = offer_.Level(player, kMinLevel)};
      return told;
    });
  }

 private:
  // Returns the pack that the player has picked. The player can pick another one only after the offer has expired.
  msg::Sub<Rsp_GetLimitedTimePack> Choose(const Player& player, int choice) {
    const std::int64_t now = host_.gateway.nowMillis();
    auto offer = chosen_.Of(player);
    if (offer->deadLine <= now) {
      offer = Rsp_GetLimitedTimePack{.deadLine = now + kOfferTime, .choose = std::clamp(choice, 0, 2)};
      chosen_.Keep(player, *offer);
    }
    for (const Pack& pack : kPacks) {
      LimitedTimePack each{.gear = pack.showType, .multi = pack.times};
      each.originCoin = {GoodsLists::Coins(pack.base * player.packWorth)};
      offer->ltPack.push_back(std::move(each));
    }
    return offer;
  }

  const GiftOffer offer_;
  const PlayerRecord<Rsp_GetLimitedTimePack> chosen_{host_.players, "revealPack"};
};

}  // namespace

void AddRevealPack(const FeatureHost& host) { host.gateway.Add<RevealPack>(host); }
