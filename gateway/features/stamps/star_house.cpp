// Trades stamps: duplicates in the star house, magic stamps for missing stamps, and shiny stamps for spins of a small
// slot.

#include "base/time_units.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "gateway/play/rng.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace StampRules;
using GoodsLists::kMagicStamp, GoodsLists::kMysticStamp;

namespace {

constexpr const char* kHasGift = "novice gift";
// kGift: ID of the gift with a new player's first magic stamp. kGiftLevel: level at which the player gets this gift.
constexpr std::int32_t kGift = 12, kGiftLevel = 16;
enum Wares : std::int32_t { kRandom = -4, kVersatile, kCoins, kFree, kPack = 1, kDream = 2 };

struct Ware {
  std::int32_t type, stars, diamonds;
  std::int64_t coins;
};
constexpr Ware kWares[] = {{kFree, 0, 0, 0},    {kPack, 20, 0, 0},    {kCoins, 40, 0, 40 * StampAlbums::kStarCoins},
                           {kRandom, 80, 0, 0}, {kDream, 150, 20, 0}, {kVersatile, 160, 0, 0}};

StampPackage Pack(std::int32_t kind, std::int32_t number) {
  return {.source = 5, .type = kind, .star = 3, .num = number};
}
PropExpireInfo MagicStamp(std::int32_t prop) {
  return {.propID = prop, .subPropID = 0, .time = std::int32_t(kWeekSeconds)};
}

class StarTrade : public FeaturePart {
 public:
  explicit StarTrade(const FeatureHost& host) : FeaturePart(host), albums_(host), rng_(host.seed) {
    TellAtLogin([this](const Player& player) {
      Rsp_GetPlatInfo told;
      told.cfg = PlatCommonCfg();
      told.cfg->stampSystemCfg = StampSystemCfg();
      for (const Ware& ware : kWares)
        told.cfg->stampSystemCfg->exGoodList.push_back(StarHouseGood{.type = ware.type,
                                                                     .gold = ware.diamonds,
                                                                     .star = ware.stars,
                                                                     .upCoin = ware.coins * albums_.Worth(player)});
      told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kGift, .needLv = kGiftLevel});
      return told;
    });
    Answer(EXCHANGE_STAR_HOUSE, &StarTrade::Trade);
    Answer(EXCHANGE_MAGIC_STAMP, &StarTrade::UseMagic);
    Answer(COLLECT_NOVICE_REWARD, &StarTrade::GiveFirstMagic);
    Answer(SPIN_SHINY, &StarTrade::Spin);
    Answer(COLLECT_SHINY_SPIN, &StarTrade::Collect);
    OnWish("shiny spins", [this](Player& player, std::int64_t spins) {
      UserStampInfo standing = albums_.Standing(player);
      standing.shinyCollect = std::int32_t(spins);
      albums_.Keep(player, standing);
    });
    OnWish("shiny prize", [this](Player& player, std::int64_t prize) { prizes_[player.userID] = std::int32_t(prize); });
    OnWish("magic stamp", [this](Player& player, std::int64_t prop) {
      RewardInfo reward;
      reward.propInfo.push_back(MagicStamp(prop == kMysticStamp ? kMysticStamp : kMagicStamp));
      host_.goods.Give(player, reward);
    });
    OnWish("double stamps", [this](Player& player, std::int64_t copies) {
      std::vector<std::int32_t> counts = albums_.Counts(player);
      for (int place = 0; place < 3 * kInBook; ++place) counts[std::size_t(place)] = std::int32_t(1 + copies);
      albums_.KeepCounts(player, counts);
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }

  // --- Trading ---

  // Trades stamps for a reward. If the reply has no reward, nothing was traded.
  void Trade(GatewayClient& client, Player& player, const Req_ExchangeStarHouse& request) {
    Rsp_ExchangeStarHouse answer{.type = *request.type};
    const auto* const ware = std::ranges::find(kWares, *request.type, &Ware::type);
    if (ware != std::end(kWares) && (ware->type == kFree ? TakeFree(player) : TakeStamps(player, *ware, request))) {
      RewardInfo reward;
      if (ware->type == kCoins) reward.coin = ware->coins * albums_.Worth(player);
      if (ware->type == kFree || ware->type == kPack) reward.stamp = Pack(kCommon, ware->type == kFree ? 2 : 3);
      if (ware->type == kRandom) reward.stamp = Pack(kRoyal, 3);
      if (ware->type == kDream) reward.stamp = Pack(kShiny, 3);
      if (ware->type == kVersatile) reward.propInfo.push_back(MagicStamp(kMagicStamp));
      host_.goods.Give(player, reward);
      answer.reward = std::move(reward);
    }
    client.Send(Lobby(EXCHANGE_STAR_HOUSE), answer);
  }
  bool TakeFree(const Player& player) {
    UserStampInfo standing = albums_.Standing(player);
    if (Now() < standing.freeTime) return false;
    standing.freeTime = std::int32_t(Now() + kDaySeconds);
    albums_.Keep(player, standing);
    return true;
  }
  bool TakeStamps(Player& player, const Ware& ware, const Req_ExchangeStarHouse& request) {
    std::map<std::int32_t, StampAlbums::Changes> taken;  // stamps to take from the player's albums, by season
    int stars = 0;
    for (const auto& stamp : request.exStamp) {
      const int place = stamp->stampID - 1;
      if (place < 0 || place >= kAlbum || stamp->num < 0) return false;
      if (stamp->num == 0) continue;
      const std::vector<std::int32_t> counts = albums_.Counts(player, stamp->season);
      int& change = taken[stamp->season][place];
      change -= stamp->num;
      // the player keeps one copy of each stamp
      if (counts.empty() || counts[std::size_t(place)] + change < 1) return false;
      stars += stamp->num * StarsOf(StampAlbums::Kind(place), StampAlbums::Stars(place));
    }
    if (stars < ware.stars || player.diamonds < ware.diamonds) return false;
    for (const auto& [season, changes] : taken) albums_.Change(player, season, changes);
    if (ware.diamonds > 0) {
      player.diamonds -= ware.diamonds;
      host_.players.Keep(player);
      if (GatewayClient* const client = host_.goods.ClientOf(player)) host_.players.TellAll(*client);
    }
    return true;
  }

  // --- Magic stamps ---

  void GiveFirstMagic(GatewayClient& client, Player& player, const Req_CollectNoviceReward& request) {
    if (request.noviceID != kGift || player.level < kGiftLevel) return;
    if (!host_.players.LoadValue(player.userID, kHasGift).empty())
      return client.Send(Lobby(COLLECT_NOVICE_REWARD), Rsp_CollectNoviceReward{.reward = RewardInfo()});
    host_.players.SaveValue(player.userID, kHasGift, "1");
    constexpr std::int64_t kCoins = 300'000;
    const Player now = host_.players.Grown(player);
    RewardInfo reward{.coin = std::max(now.ScaleCoins(kCoins), now.MinimumEarned())};
    reward.propInfo.push_back(MagicStamp(kMagicStamp));
    host_.goods.Give(player, reward);
    client.Send(Lobby(COLLECT_NOVICE_REWARD), Rsp_CollectNoviceReward{.reward = std::move(reward)});
  }
  void UseMagic(GatewayClient& client, Player& player, const Req_ExchangeMagicStamp& request) {
    constexpr std::int32_t kNoMagicStamp = 12;
    const auto props = host_.goods.Timed(player, request.highLow == 1 ? kMysticStamp : kMagicStamp);
    if (!request.magicEx || props.empty()) return Refuse(client, EXCHANGE_MAGIC_STAMP, kNoMagicStamp);
    const int place = request.magicEx->stampID - 1;
    const std::int32_t season = request.magicEx->season, now = albums_.Season(player);
    std::vector<std::int32_t> counts = albums_.Counts(player, season);
    if (season == now) counts.resize(kAlbum);
    if (place < 0 || place >= std::ssize(counts) || counts[std::size_t(place)] > 0 ||
        (request.highLow == 1 && StampAlbums::Kind(place) != kCommon))
      return Refuse(client, EXCHANGE_MAGIC_STAMP);
    host_.goods.Use(player, **std::ranges::min_element(props, {}, [](const auto& prop) { return *prop->expireTime; }));
    albums_.Change(player, season, {{place, 1}});
    Rsp_ExchangeMagicStamp answer{.highLow = *request.highLow};
    answer.stampInfo = StampInfo{.season = season, .stampID = place + 1, .num = 1};
    client.Send(Lobby(EXCHANGE_MAGIC_STAMP), answer);
  }

  // --- The shiny slot ---

  enum Prize : std::int32_t { kCoinPrize = 1, kDiamondPrize, kCommonPack, kRoyalPack, kSuperPack };

  std::int32_t AddPrize(const Player& player, RewardInfo& all) {
    constexpr int kCommonest = 100;
    const int chance = int(rng_() % kCommonest);
    std::int32_t prize = chance < 45   ? kCoinPrize
                         : chance < 60 ? kDiamondPrize
                         : chance < 85 ? kCommonPack
                                       : kRoyalPack;
    if (chance == kCommonest - 1) prize = kSuperPack;
    if (const auto wished = prizes_.extract(player.userID)) prize = wished.mapped();
    if (prize == kCoinPrize || prize == kSuperPack)
      all.coin += albums_.Worth(player) * (prize == kSuperPack ? 5'000'000 : 300'000);
    if (prize == kDiamondPrize) all.gold += 10;
    if (prize >= kCommonPack) {
      StampPackage& pack = all.stamp.ensure();
      pack.source = 4, pack.star = 3, pack.num += 3;
      pack.type = std::max(*pack.type, prize - std::int32_t(kCommonPack));
    }
    return prize;
  }

  // Spins the shiny slot: once, or with all spins that the player has.
  void Spin(GatewayClient& client, Player& player, const Req_SpinShiny& request) {
    UserStampInfo standing = albums_.Standing(player);
    if (standing.shinyCollect < 1) return;
    RewardInfo all = std::move(*won_.Of(player));
    Rsp_SpinShiny answer;
    if (request.spinAll == 0) {
      RewardInfo one;
      answer.type = AddPrize(player, one);
      all = Sum(std::move(all), one);
      won_.Keep(player, all);
      answer.reward = std::move(one);
      standing.shinyCollect -= 1, standing.shinyRewardSt += 1;
      albums_.Keep(player, standing);
    } else {
      for (std::int32_t left = standing.shinyCollect; left > 0; --left) answer.type = AddPrize(player, all);
      standing.shinyCollect = 0, standing.shinyRewardSt = 0;
      albums_.Keep(player, standing);
      won_.Forget(player);
      // Paid only after the spins were set to 0: stamps among the prizes may bring new spins.
      host_.goods.Give(player, all);
      answer.reward = std::move(all);
    }
    client.Send(Lobby(SPIN_SHINY), answer);
  }
  static RewardInfo Sum(RewardInfo all, const RewardInfo& more) {
    all.coin += more.coin, all.gold += more.gold;
    if (more.stamp) {
      StampPackage& pack = all.stamp.ensure();
      pack.source = *more.stamp->source, pack.star = *more.stamp->star;
      pack.num += more.stamp->num, pack.type = std::max(*pack.type, *more.stamp->type);
    }
    return all;
  }
  void Collect(GatewayClient& client, Player& player, const Req_CollectShinySpin&) {
    UserStampInfo standing = albums_.Standing(player);
    Rsp_CollectShinySpin answer;
    if (standing.shinyRewardSt > 0) {
      RewardInfo won = std::move(*won_.Of(player));
      standing.shinyRewardSt = 0;
      albums_.Keep(player, standing);
      won_.Forget(player);
      host_.goods.Give(player, won);
      answer.reward = std::move(won);
    }
    client.Send(Lobby(COLLECT_SHINY_SPIN), answer);
  }

  StampAlbums albums_;
  // Prizes of the shiny slot that the player hasn't collected yet.
  const PlayerRecord<RewardInfo> won_{host_.players, "shiny prizes"};
  Rng rng_;
  // The prizes that test events want from the shiny slot's next spin, by the player's ID.
  std::map<std::int64_t, std::int32_t> prizes_;
};

}  // namespace

void AddStarHouse(const FeatureHost& host) { host.gateway.Add<StarTrade>(host); }
