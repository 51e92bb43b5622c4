// The growth fund: players get coins when they reach certain levels. Players who have bought the fund get more coins.

#include "api/purchase_scenes.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/pass.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

constexpr const char* kNote = "growth fund";  // key under which the player's UserPassInfo is saved
constexpr std::int32_t kType = 6, kUnlockLevel = 22, kItem = 2301;
constexpr auto kScene = std::int32_t(ItemSceneID::GrowthFund);
constexpr std::int32_t kReached[] = {0, 20, 25, 30, 35, 40, 50, 60, 75, 90, 105, 125, 150};
constexpr std::int64_t kFreeCoins = 100'000, kGoldCoins = 1'000'000, kAtOnce = 3'000'000;
constexpr std::int32_t kDiamonds = 10, kMilestone = 4;  // each fourth step of the fund also brings diamonds
constexpr double kPrice = 19.99;

Pass::Goods GoodsOf(std::int32_t place, std::int32_t track) {
  const bool isGold = track == Pass::kGold;
  Pass::Goods goods = {GoodsLists::Coins((isGold ? kGoldCoins : kFreeCoins) * place)};
  if (isGold && place % kMilestone == 0) goods.push_back(GoodsLists::Diamonds(kDiamonds * place));
  return goods;
}
std::int32_t PlaceAt(std::int64_t level) {
  return std::int32_t(std::ranges::upper_bound(kReached, level) - std::begin(kReached)) - 1;
}
// The fund is a pass (pass.h) that counts the player's level instead of points.
Pass::Place Place(const FeatureHost& host) {
  Pass::Place place = Pass::InNote(host, kNote);
  place.load = [load = place.load](const Player& player) {
    Pass::Info pass = load(player);
    if (!pass) pass = UserPassInfo{.plusFlag = 0};
    pass->exp = std::int32_t(player.level);
    pass->lv = PlaceAt(player.level);
    return pass;
  };
  return place;
}

class GrowthFund : public FeaturePart {
 public:
  explicit GrowthFund(const FeatureHost& host)
      : FeaturePart(host),
        pass_(host,
              {.type = kType,
               .name = "Growth fund",
               .levels = std::int32_t(std::size(kReached)) - 1,
               .points = [](std::int32_t place) { return kReached[place]; },
               .goods = GoodsOf,
               .greatEvery = kMilestone,
               .followsBets = true},
              Place(host)) {
    TellAtLogin([this](const Player& player) {
      Rsp_GetPlatInfo told;
      told.cfg =
          PlatCommonCfg{.growUpFundCfg = GrowUpFundCfg{.lvCfg = pass_.For(player).Config(), .lockLv = kUnlockLevel}};
      told.info = UserCommonInfo{.userGrowUpInfo = UserGrowUpInfo{.passInfo = pass_.Of(player), .deadStatus = 0}};
      return told;
    });
    host.players.onLevel.push_back(
        [this](GatewayClient&, Player& player, std::int64_t) { pass_.Change(player, pass_.Of(player)); });
    Answer<Req_CollectPassAward>(
        COLLECT_PASS_AWARD, kType,
        [this](GatewayClient& client, Player& player, const auto& request) { pass_.Collect(client, player, request); });
    ProductInfo fund{.itemID = kItem, .showType = 1, .scene = kScene, .price = kPrice};
    fund.goods = {GoodsLists::SoldCoins(kAtOnce), GoodsLists::VipPointsFor(kPrice)};
    host.store.Sell(
        std::move(fund), [this](Purchase& purchase) { pass_.Open(purchase, Pass::kGold); },
        [this](const Player& player) { return pass_.Has(player, Pass::kGold); });
  }

 private:
  Pass pass_;
};

}  // namespace

void AddFund(const FeatureHost& host) { host.gateway.Add<GrowthFund>(host); }
