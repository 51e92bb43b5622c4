// Three packs for sale. A bought pack has a reward for each of three days.

#include "api/purchase_scenes.h"
#include "gateway/features/calendar.h"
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

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr auto kScene = std::int32_t(ItemSceneID::FirstPayGift);
constexpr std::int32_t kFirstItem = 1001, kMinLevel = 8, kDays = 3;

struct Pack {
  double price, originPrice;
  std::int32_t value;  // worth of the pack, in percent of what the store sells for the same price
  std::int64_t coins[kDays], diamonds;
};
constexpr Pack kPacks[] = {{1.99, 11.99, 600, {3'000'000, 5'000'000, 10'000'000}, 50},
                           {4.99, 34.99, 700, {8'000'000, 15'000'000, 30'000'000}, 150},
                           {9.99, 79.99, 800, {20'000'000, 40'000'000, 80'000'000}, 400}};

std::vector<msg::Sub<GoodsCfg>> GoodsOf(const Pack& pack, int day, const Player& player) {
  std::vector<msg::Sub<GoodsCfg>> goods{GoodsLists::Coins(pack.coins[day] * player.packWorth)};
  if (day == 1) goods.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, 2h));
  if (day == 2) goods.push_back(GoodsLists::Diamonds(pack.diamonds));
  return goods;
}

class SpecialPack : public FeaturePart {
 public:
  explicit SpecialPack(const FeatureHost& host) : FeaturePart(host), offer_(host, "special") {
    for (int gear = 0; gear < int(std::size(kPacks)); ++gear) {
      const Pack& pack = kPacks[gear];
      ProductInfo product{.itemID = kFirstItem + gear,
                          .showType = 1,
                          .scene = kScene,
                          .price = pack.price,
                          .originPrice = pack.originPrice,
                          .labelAttr = pack.value};
      product.goods = {GoodsLists::VipPointsFor(pack.price)};
      host_.store.Sell(
          std::move(product), [this, gear](Purchase& purchase) { Begin(purchase, gear); },
          [this, gear](const Player& player) { return InfoOf(player)->awardSt[gear] > 0; });
    }
    Answer(COLLECT_FIRST_PAY_AWARD, &SpecialPack::Collect);
    TellAtLogin(&SpecialPack::LoginData);
    // Lets the player collect the next daily reward of each pack now, without waiting for the next day.
    OnWish("gift due", [this](GatewayClient& client, Player& player, const Wish&) {
      const auto info = InfoOf(player);
      for (std::int64_t& time : info->canCollectTime) time = 0;
      info_.Keep(player, *info);
      client.Send(Lobby(NOTIFY_FIRST_PAY_INFO), Rsp_NotifyFirstPayInfo{.userFirstPayInfo = info});
    });
  }

 private:
  Rsp_GetPlatInfo LoginData(const Player& player) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg();
    told.cfg->firstPayCfg = FirstPayCfg{.lockLv = offer_.Level(player, kMinLevel)};
    for (const Pack& pack : kPacks) {
      FirstPayGearCfg row;
      for (int day = 0; day < kDays; ++day) {
        FirstPayDayCfg reward{.order = day + 1};
        reward.propList = GoodsOf(pack, day, player);
        row.dayCfg.push_back(std::move(reward));
      }
      told.cfg->firstPayCfg->GearCfg.push_back(std::move(row));
    }
    told.info = UserCommonInfo();
    told.info->firstPayInfo = InfoOf(player);
    // If the player doesn't get the offer, marks unbought packs as collected, so that the game doesn't sell them.
    auto& days = told.info->firstPayInfo->awardSt;
    if (!offer_.IsFor(player, kMinLevel))
      for (std::int32_t& day : days) day = day == 0 ? kDays + 1 : day;
    return told;
  }

  msg::Sub<UserFirstPayInfo> InfoOf(const Player& player) {
    auto info = info_.Of(player);
    info->awardSt.resize(std::size(kPacks));
    info->canCollectTime.resize(std::size(kPacks));
    return info;
  }

  // Starts the three days on which a bought pack pays. A player who already has this pack gets the first day's coins
  // instead.
  void Begin(Purchase& purchase, int gear) {
    const auto info = InfoOf(purchase.player);
    if (info->awardSt[gear] > 0) {
      AddTo(purchase.reward, GoodsLists::Coins(kPacks[gear].coins[0] * purchase.player.packWorth));
      return;
    }
    info->awardSt[gear] = 1;
    info->canCollectTime[gear] = 0;  // the first day's reward can be collected at once
    info_.Keep(purchase.player, *info);
    if (purchase.client)
      purchase.client->Send(Lobby(NOTIFY_FIRST_PAY_INFO), Rsp_NotifyFirstPayInfo{.userFirstPayInfo = info});
  }

  void Collect(GatewayClient& client, Player& player, const Req_CollectFirstPay& request) {
    const auto info = InfoOf(player);
    const auto gear = std::size_t(*request.gear);
    const std::int64_t now = host_.gateway.nowMillis();
    if (gear >= std::size(kPacks) || request.day < 0 || request.day >= kDays ||
        info->awardSt[gear] != request.day + 1 || info->canCollectTime[gear] > now)
      return;
    info->awardSt[gear] += 1;
    info->canCollectTime[gear] = Calendar::NextDay(now);
    info_.Keep(player, *info);
    RewardInfo reward;
    for (const auto& goods : GoodsOf(kPacks[gear], request.day, player)) AddTo(reward, *goods);
    host_.goods.Give(player, reward);
    client.Send(Lobby(COLLECT_FIRST_PAY_AWARD),
                Rsp_CollectFirstPay{
                    .gear = *request.gear, .day = *request.day, .reward = std::move(reward), .userFirstPayInfo = info});
  }

  const GiftOffer offer_;
  const PlayerRecord<UserFirstPayInfo> info_{host_.players, "specialPack"};
};

}  // namespace

void AddSpecialPack(const FeatureHost& host) { host.gateway.Add<SpecialPack>(host); }
