// The XP boost pack, with three steps. The player buys the first step. The others are free, and unlock at higher
// levels.

#include "api/purchase_scenes.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/gifts/gift_offers.h"
#include "gateway/features/goods_lists.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr auto kScene = std::int32_t(ItemSceneID::SpeedGift);
constexpr std::int32_t kItem = 901, kMinLevel = 12, kMaxLevel = 200, kValue = 400;
constexpr double kPrice = 4.99;

struct Step {
  std::int32_t levels;  // number of levels that the player must gain after the purchase to unlock this step
  std::int64_t coins;
  std::chrono::minutes doubleExp;
};
constexpr Step kSteps[] = {{0, 10'000'000, 30min}, {3, 5'000'000, 60min}, {8, 17'000'000, 120min}};
constexpr std::int32_t kAllSteps = (1 << std::size(kSteps)) - 1;

std::vector<msg::Sub<GoodsCfg>> GoodsOf(const Step& step, const Player& player) {
  return {GoodsLists::Coins(step.coins * player.packWorth), GoodsLists::Timed(GoodsLists::kDoubleExp, step.doubleExp)};
}

class BoostPack : public FeaturePart {
 public:
  void Left(GatewayClient& client) override { here_.erase(&client); }
  explicit BoostPack(const FeatureHost& host) : FeaturePart(host), offer_(host, "boost") {
    ProductInfo product{.itemID = kItem, .showType = 1, .scene = kScene, .price = kPrice, .labelAttr = kValue};
    product.goods = {GoodsLists::SoldCoins(kSteps[0].coins), GoodsLists::VipPointsFor(kPrice)};
    host_.store.Sell(
        std::move(product), [this](Purchase& purchase) { Begin(purchase); },
        [this](const Player& player) { return info_.Of(player)->accelItemID != 0; });
    Answer<Req_CollectAccelUpAward>(
        COLLECT_ACCEL_UP_AWARD,
        [this](GatewayClient& client, Player& player, const auto& request) { Collect(client, player, request.index); });
    // Raises the player by a number of levels.
    OnWish("levels", [this](GatewayClient& client, Player& player, const Wish& wish) {
      for (std::int64_t i = 0; i < wish.Number(); ++i) player.points += Players::NeedExp(player.level + i);
      if (here_.contains(&client)) host_.players.CheckLevel(client);
    });
    TellAtLogin([this](const GatewayClient& client, const Player& player) {
      here_.insert(&client);
      AccelItemCfg pack{.actiCount = 1, .itemID = kItem};
      for (const Step& step : kSteps) {
        AccelUpCfg row{.upLevel = step.levels};
        row.propList = GoodsOf(step, player);
        pack.upCfg.push_back(std::move(row));
      }
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->accelCfg = AccelCfg{.lockLv = offer_.Level(player, kMinLevel), .maxLv = kMaxLevel};
      told.cfg->accelCfg->itemCfg.push_back(std::move(pack));
      told.info = UserCommonInfo();
      told.info->accelInfo = info_.Of(player);
      return told;
    });
  }

 private:
  void Begin(Purchase& purchase) {
    purchase.reward.propInfo.push_back(PropExpireInfo{
        .propID = GoodsLists::kDoubleExp, .time = std::int32_t(std::chrono::seconds(kSteps[0].doubleExp).count())});
    const auto info = info_.Of(purchase.player);
    // If the player already has a pack, the purchase only brings the goods of the first step.
    if (info->accelItemID != 0) return;
    info->actiTime += 1;
    info->accelItemID = kItem;
    info->status = 1;
    info->accelLvs.clear();
    for (const Step& step : kSteps) info->accelLvs.push_back(std::int32_t(purchase.player.level) + step.levels);
    info_.Keep(purchase.player, *info);
    if (purchase.client) purchase.client->Send(Lobby(NOTIFY_ACCEL_UP_INFO), Rsp_NotifyUserAccelInfo{.accelInfo = info});
  }

  void Collect(GatewayClient& client, Player& player, int step) {
    const auto info = info_.Of(player);
    const auto place = std::size_t(step);
    if (info->accelItemID == 0 || place >= std::size(kSteps) || place >= info->accelLvs.size() ||
        player.level < info->accelLvs[place] || HasBit(info->status, step))
      return;
    info->status = info->status | 1 << step;
    // The player has collected all steps, and can now buy a new pack.
    if (info->status == kAllSteps) info->accelItemID = 0;
    info_.Keep(player, *info);
    RewardInfo reward;
    for (const auto& goods : GoodsOf(kSteps[place], player)) AddTo(reward, *goods);
    host_.goods.Give(player, reward);
    client.Send(Lobby(COLLECT_ACCEL_UP_AWARD), Rsp_CollectAccelUpAward{.reward = std::move(reward), .accelInfo = info});
  }

  const GiftOffer offer_;
  const PlayerRecord<UserAccelInfo> info_{host_.players, "boostPack"};
  std::set<const GatewayClient*> here_;  // connections that have received their login data
};

}  // namespace

void AddBoostPack(const FeatureHost& host) { host.gateway.Add<BoostPack>(host); }
