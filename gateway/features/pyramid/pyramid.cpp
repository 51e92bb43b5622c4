// The pyramid: spins bring points, and points unlock levels. Each level has a free reward, and another one for sale.

#include "api/purchase_scenes.h"
#include "gateway/features/activities.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/pass.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr CLevel kKind = CLevel::Pyramid;
constexpr std::int32_t kPass = 7, kLevel = 10, kLevels = 20;
// Points for a spin without a win, with a win, with a large win, and with a feature.
enum Points { kSpin, kWin, kLargeWin, kFeature };
constexpr std::int32_t kBase[] = {2, 4, 20, 40};
constexpr std::int64_t kMinLargeWin = 10;         // the lowest large win, as a multiple of the bet
constexpr std::int64_t kMultipliedFrom = 30'000;  // the lowest bet that gets more points

std::int32_t ExpFor(std::int32_t level) { return 20 * level * (level + 1); }
Pass::Goods GoodsOf(std::int32_t level, std::int32_t track) {
  constexpr std::int64_t kCoins[] = {10'000, 30'000};
  constexpr std::int32_t kDiamonds[] = {20, 60}, kBoosts[] = {GoodsLists::kDoubleExp, GoodsLists::kDoubleCoin};
  return {level % 4 == 0   ? GoodsLists::Timed(kBoosts[track], 30min)
          : level % 5 == 0 ? GoodsLists::Diamonds(kDiamonds[track])
                           : GoodsLists::Coins(kCoins[track] * level)};
}
constexpr Pass::Rules kRules{.type = kPass,
                             .name = "Pyramid",
                             .levels = kLevels,
                             .points = ExpFor,
                             .goods = GoodsOf,
                             .greatEvery = 5,
                             .followsBets = true};

ActivePyramidTreasureCfg Config(const Pass::Rules& rules) {
  ActivePyramidTreasureCfg cfg{.pyramidLockLv = kLevel, .betShow = kMultipliedFrom};
  cfg.passCfg = rules.Config();
  cfg.basePoint.assign(std::begin(kBase), std::end(kBase));
  return cfg;
}
std::string Begin() {
  return msg::Serialize(PyramidTreasureData{.userPassInfo = UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0}});
}
void SendLeft(const FeatureHost& host, const Player& player, const std::string& standing) {
  const Pass pass(host, kRules, Pass::Place{});
  RewardInfo left;
  if (const auto progress = msg::Parse<PyramidTreasureData>(standing); progress && progress->userPassInfo)
    pass.For(player).Take(*progress->userPassInfo, left);
  pass.Forget(player);
  Mailbox(host).SendLeft(player, kRules.name, left);
}

class Pyramids : public ActivityPart {
 public:
  explicit Pyramids(const FeatureHost& host)
      : ActivityPart(host),
        pass_(host, kRules,
              Pass::Place{.load = [this](const Player& player) -> Pass::Info {
                            const auto progress = activities_.Standing<PyramidTreasureData>(player, kKind);
                            return progress ? progress->userPassInfo : nullptr;
                          },
                          .keep =
                              [this](const Player& player, const Pass::Info& pass) {
                                if (activities_.Runs(player, kKind))
                                  activities_.Change(player, kKind, PyramidTreasureData{.userPassInfo = pass});
                              }}) {
    Activities::Make(kKind, {.config =
                                 [host](const Player& player) {
                                   return msg::Serialize(Config(Pass(host, kRules, Pass::Place{}).For(player)));
                                 },
                             .standing = Begin,
                             .over = SendLeft});
    OnStake(&Pyramids::CountSpin);
    Answer<Req_CollectPassAward>(
        COLLECT_PASS_AWARD, kPass,
        [this](GatewayClient& client, Player& player, const auto& request) { pass_.Collect(client, player, request); });
    // A pack from the store opens the golden track, also for levels that were reached before.
    host_.store.onPaid.push_back([this](Purchase& purchase) {
      const auto progress = activities_.Standing<PyramidTreasureData>(purchase.player, kKind);
      if (!progress || purchase.product.scene != int(ItemSceneID::Shop)) return;
      progress->userPassInfo->plusFlag = 1;
      activities_.Change(purchase.player, kKind, *progress);
    });
    // "pyramid 500 1" in next_events.txt: 500 points, and the golden track.
    OnWish("pyramid", [this](GatewayClient& client, Player& player, const Wish& wish) {
      const auto progress = activities_.Standing<PyramidTreasureData>(player, kKind);
      if (!progress) return;
      progress->userPassInfo->plusFlag = std::int32_t(wish.Number(1));
      AddPoints(client, player, *progress, kSpin, std::int32_t(wish.Number()));
    });
  }

 private:
  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    const auto progress = player.level < kLevel ? nullptr : activities_.Standing<PyramidTreasureData>(player, kKind);
    if (!progress) return;
    const std::int64_t win = seat.last->themeInfo->ngWin;
    const Points why = seat.last->featureList.size() > 1 ? kFeature
                       : win >= kMinLargeWin * bet       ? kLargeWin
                       : win > 0                         ? kWin
                                                         : kSpin;
    const std::vector<std::int64_t> bets = seat.Bets();
    const std::int64_t times = Tables::PyramidTimes(std::ranges::find(bets, bet) - bets.begin());
    AddPoints(client, player, *progress, why, std::int32_t(kBase[why] * (bet < kMultipliedFrom ? 10 : times) / 10));
  }
  void AddPoints(GatewayClient& client, const Player& player, PyramidTreasureData& progress, Points why,
                 std::int32_t points) {
    UserPassInfo& pass = *progress.userPassInfo;
    pass.exp = std::min(pass.exp + points, ExpFor(kLevels));
    while (pass.lv < kLevels && pass.exp >= ExpFor(pass.lv + 1)) pass.lv += 1;
    activities_.Change(player, kKind, progress);
    client.Send(Lobby(PYRAMID_ADD_POINT), Rsp_PyramidAddPoint{.pointType = why,
                                                              .addPoint = points,
                                                              .totalPoint = pass.exp,
                                                              .activeData = activities_.DataOf(player, kKind)});
  }

  Pass pass_;
};

}  // namespace

namespace Pyramid {
void Add(const FeatureHost& host) { host.gateway.Add<Pyramids>(host); }
}  // namespace Pyramid
