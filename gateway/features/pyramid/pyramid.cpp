// The pyramid: spins bring points, points bring levels, and each level has a reward on its free track and one for those
// who have the golden one.

#include "gateway/features/activities.h"
#include "gateway/features/goods_lists.h"
#include "protocol/ThemeCommon.msg.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr int kKind = 15, kPass = 7, kFree = 0, kGold = 1, kBitsInANumber = 63;
constexpr std::int32_t kLevel = 10, kLevels = 20, kShop = 1;
// What brings how many points: a spin, a win, a large one, a feature.
enum Points { kSpin, kWin, kLargeWin, kFeature };
constexpr std::int32_t kBase[] = {2, 4, 20, 40};
constexpr std::int64_t kLarge = 10;               // bets
constexpr std::int64_t kMultipliedFrom = 30'000;  // bets below that count once

std::int32_t ExpFor(std::int32_t level) { return 20 * level * (level + 1); }
GoodsCfg RewardOf(std::int32_t level, int track) {
  constexpr std::int64_t kCoins = 200'000;
  if (level % 4 == 0)
    return GoodsLists::Timed(track == kFree ? GoodsLists::kDoubleExp : GoodsLists::kDoubleCoin, 30min);
  if (level % 5 == 0) return GoodsLists::Diamonds(track == kFree ? 20 : 60);
  return GoodsLists::Coins(kCoins * level * (track == kFree ? 1 : 4));
}

class Pyramids : public ActivityPart {
 public:
  explicit Pyramids(const FeatureHost& host) : ActivityPart(host) {
    Activities::Make(
        kKind, [] { return msg::Serialize(Cfg()); },
        [] {
          PyramidTreasureData data;
          data.userPassInfo = UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0};
          return msg::Serialize(data);
        });
    host_.tables.OnStake(
        {.paid = [this](GatewayClient& client, const Seat& seat, std::int64_t bet) { CountSpin(client, seat, bet); }});
    // A pack from the shop opens the golden track, also for the levels that he has.
    host_.store.onPaid.push_back([this](Purchase& purchase) {
      const auto his = activities_.Standing<PyramidTreasureData>(purchase.player, kKind);
      if (!his || purchase.product.scene != kShop) return;
      his->userPassInfo->plusFlag = 1;
      activities_.Change(purchase.player, kKind, *his);
    });
    host_.events.On("pyramid", [this](GatewayClient& client, const Wish& wish) {  // points; 1: also the golden track
      const Player* const player = host_.players.Of(client);
      const auto his = player ? activities_.Standing<PyramidTreasureData>(*player, kKind) : nullptr;
      if (!his) return;
      his->userPassInfo->plusFlag = std::int32_t(wish.Number(1));
      AddPoints(client, *player, *his, kSpin, std::int32_t(wish.Number()));
    });
  }
  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    constexpr std::int64_t kAlwaysFrom = 30;
    activities_.KeepRunning(client, message, kKind, kAlwaysFrom);
  }
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != Lobby(COLLECT_PASS_AWARD)) return ActivityPart::Received(client, message);
    const auto request = msg::Parse<Req_CollectPassAward>(message.body);
    Player* const player = host_.players.Of(client);
    if (!request || request->type != kPass || !player) return false;
    Collect(client, *player);
    return true;
  }

 private:
  static ActivePyramidTreasureCfg Cfg() {
    PassInfo pass;
    pass.levelCfgs.push_back(PassLevelCfg{.lv = 0, .exp = 0});
    for (std::int32_t level = 1; level <= kLevels; ++level) {
      PassLevelCfg row{.lv = level, .exp = ExpFor(level), .bigOrSmall = level % 5 == 0};
      for (const int track : {kFree, kGold}) {
        PassRewardCfg reward{.passType = track};
        reward.goodsCfg.push_back(RewardOf(level, track));
        row.allRewardCfg.push_back(std::move(reward));
      }
      pass.levelCfgs.push_back(std::move(row));
    }
    ActivePyramidTreasureCfg cfg{.pyramidLockLv = kLevel, .betShow = kMultipliedFrom};
    cfg.passCfg = std::move(pass);
    cfg.basePoint.assign(std::begin(kBase), std::end(kBase));
    return cfg;
  }

  void CountSpin(GatewayClient& client, const Seat& seat, std::int64_t bet) {
    const Player& player = *host_.players.Of(client);
    const auto his = player.level < kLevel ? nullptr : activities_.Standing<PyramidTreasureData>(player, kKind);
    if (!his) return;
    const std::int64_t win = seat.last->themeInfo->ngWin;
    const Points why = seat.last->curFeature != Slot2::FEATURE_MAIN_GAME ? kFeature
                       : win >= kLarge * bet                             ? kLargeWin
                       : win > 0                                         ? kWin
                                                                         : kSpin;
    const std::vector<std::int64_t> bets = seat.Bets();
    const std::int64_t times = Tables::PyramidTimes(std::ranges::find(bets, bet) - bets.begin());
    AddPoints(client, player, *his, why, std::int32_t(kBase[why] * (bet < kMultipliedFrom ? 10 : times) / 10));
  }
  void AddPoints(GatewayClient& client, const Player& player, PyramidTreasureData& his, Points why,
                 std::int32_t points) {
    UserPassInfo& pass = *his.userPassInfo;
    pass.exp = std::min(pass.exp + points, ExpFor(kLevels));
    while (pass.lv < kLevels && pass.exp >= ExpFor(pass.lv + 1)) pass.lv += 1;
    activities_.Change(player, kKind, his);
    const auto all = activities_.Load(player);
    for (const auto& each : all->activeData)
      if (each->type == kKind)
        client.Send(
            Lobby(PYRAMID_ADD_POINT),
            Rsp_PyramidAddPoint{.pointType = why, .addPoint = points, .totalPoint = pass.exp, .activeData = each});
  }

  // All that he has reached and not got yet.
  void Collect(GatewayClient& client, Player& player) {
    const auto his = activities_.Standing<PyramidTreasureData>(player, kKind);
    if (!his) return;
    UserPassInfo& pass = *his->userPassInfo;
    RewardInfo reward;
    for (const int track : {kFree, kGold}) {
      if (track == kGold && pass.plusFlag != 1) continue;
      auto status = std::ranges::find(pass.allColStatus, track, [](const auto& each) { return int(each->passType); });
      if (status == pass.allColStatus.end()) {
        PassColStatus fresh{.passType = track};
        fresh.colStatus.assign(kLevels / kBitsInANumber + 1, 0);
        pass.allColStatus.push_back(std::move(fresh));
        status = pass.allColStatus.end() - 1;
      }
      for (std::int32_t level = 1; level <= pass.lv; ++level) {
        std::int64_t& bits = (*status)->colStatus[std::size_t(level / kBitsInANumber)];
        const std::int64_t bit = std::int64_t(1) << (level % kBitsInANumber);
        if ((bits & bit) == 0) AddTo(reward, RewardOf(level, track));
        bits |= bit;
      }
    }
    activities_.Change(player, kKind, *his);
    host_.goods.Give(player, reward);
    client.Send(Lobby(COLLECT_PASS_AWARD), Rsp_CollectPassAward{.type = kPass, .rewards = std::move(reward)});
    client.Send(Lobby(NOTIFY_USER_PASS_INFO), Rsp_NotifyUserPassInfo{.type = kPass, .userPassInfo = his->userPassInfo});
  }
};

}  // namespace

namespace Pyramid {
void Add(const FeatureHost& host) { host.gateway.Add<Pyramids>(host); }
}  // namespace Pyramid
