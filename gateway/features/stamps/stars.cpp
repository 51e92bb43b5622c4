// Two activities with rewards for stars: one for stars won by playing, one for the stars of collected stamps.

#include "gateway/features/activities.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/season_worth.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

constexpr CLevel kJourney = CLevel::Star_Jounery, kStamps = CLevel::Star_Stamp;

struct Reward {
  std::int32_t stars;
  std::int64_t coins, diamonds;
};
constexpr Reward kRewards[] = {{0, 0, 0}, {10, 600'000, 0}, {30, 1'500'000, 50}, {60, 4'500'000, 150}};

SeasonWorth WorthOf(const FeatureHost& host, CLevel kind) { return {host, "stars worth " + std::to_string(int(kind))}; }

std::vector<msg::Sub<GoodsCfg>> GoodsOf(const Reward& reward, std::int64_t worth) {
  std::vector<msg::Sub<GoodsCfg>> goods{GoodsLists::Coins(reward.coins * worth)};
  if (reward.diamonds > 0) goods.push_back(GoodsLists::Diamonds(reward.diamonds));
  return goods;
}

std::string Config(std::int64_t worth) {
  ActiveLvCfg cfg;
  for (const Reward& reward : kRewards) {
    ActiveCLevelCfg level{.lv = std::int32_t(cfg.lvCfg.size()), .exp = reward.stars};
    level.goodsCfg = GoodsOf(reward, worth);
    cfg.lvCfg.push_back(std::move(level));
  }
  return msg::Serialize(cfg);
}

// Returns all rewards that the player has reached, and marks them as paid.
RewardInfo Take(UserActiveData& state, std::int64_t worth) {
  RewardInfo reward;
  for (int level = 1; level <= state.lv; ++level) {
    if (HasBit(state.status, level)) continue;
    state.status = state.status | std::int64_t(1) << level;
    for (const auto& goods : GoodsOf(kRewards[level], worth)) AddTo(reward, *goods);
  }
  return reward;
}
template <CLevel kind>
void SendLeft(const FeatureHost& host, const Player& player, const std::string& standing) {
  const SeasonWorth worth = WorthOf(host, kind);
  if (const auto state = msg::Parse<UserActiveData>(standing))
    Mailbox(host).SendLeft(player, kind == kJourney ? "Star journey" : "Star stamps", Take(*state, worth.Of(player)));
  worth.End(player);
}

class StarRoads : public ActivityPart {
 public:
  explicit StarRoads(const FeatureHost& host) : ActivityPart(host) {
    for (const CLevel kind : {kJourney, kStamps}) {
      Activities::Make(kind,
                       {.config = [host, kind](const Player& player) { return Config(WorthOf(host, kind).Of(player)); },
                        .over = kind == kJourney ? SendLeft<kJourney> : SendLeft<kStamps>});
      OnCollect(kind,
                [this, kind](GatewayClient& client, Player& player, const auto&) { Collect(client, player, kind); });
    }
    host_.players.onStake.push_back([this](const Player& player, std::int64_t) {
      constexpr std::int64_t kCoinsPerStar = 10;
      constexpr const char* kSpins = "star spins";
      if (!activities_.Standing<UserActiveData>(player, kJourney)) return;
      const std::int64_t spins = host_.players.Number(player.userID, kSpins) + 1;
      host_.players.SaveValue(player.userID, kSpins, std::to_string(spins % kCoinsPerStar));
      if (spins == kCoinsPerStar) Add(player, kJourney, 1);
    });
    host_.players.onQuestStars.push_back([this](const Player& player, int stars) { Add(player, kJourney, stars); });
    host_.goods.openStamps = [this, open = host_.goods.openStamps](Player& player, StampPackage& package) {
      if (open) open(player, package);
      int stars = 0;
      for (const auto& stamp : package.stampList) stars += stamp->num * StampAlbums::Stars(stamp->stampID - 1);
      Add(player, kStamps, stars);
    };
    OnWish("stars", [this](Player& player, const Wish& wish) {
      for (const CLevel kind : {kJourney, kStamps}) Add(player, kind, int(wish.Number()));
    });
  }

 private:
  void Add(const Player& player, CLevel kind, int stars) {
    const auto state = activities_.Standing<UserActiveData>(player, kind);
    if (!state) return;
    state->exp += stars;
    state->lv = 0;
    for (std::size_t i = 1; i < std::size(kRewards); ++i)
      if (state->exp >= kRewards[i].stars) state->lv = std::int32_t(i);
    activities_.Change(player, kind, *state);
  }

  // Pays all rewards that the player has reached. If there are none, the game's data are outdated, so the current state
  // is sent.
  void Collect(GatewayClient& client, Player& player, CLevel kind) {
    const auto state = activities_.Standing<UserActiveData>(player, kind);
    if (!state) return;
    RewardInfo reward = Take(*state, WorthOf(host_, kind).Of(player));
    activities_.Change(player, kind, *state);
    if (reward.coin == 0) return;
    host_.goods.Give(player, reward);
    Award(client, kind, std::move(reward));
  }
};

}  // namespace

void AddStars(const FeatureHost& host) { host.gateway.Add<StarRoads>(host); }
