// The VIP club. Purchases raise the player's tier. Each tier has a gift for reaching it, and a weekly one.

#include "base/time_units.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/groups.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

constexpr MessageId kPoints{vexosdk::CMD_ID_PRIVATE, NOTIFY_VIP_EXP_ADD};
constexpr std::int32_t kCoins = 1;
// Name of a saved number: the VIP rules that a test has chosen for the player. 0: the old rules; 1: the newer rules
constexpr const char* kScheme = "vip scheme";
constexpr std::int32_t kKnowsNewer = 11;  // bit of `clientSt` that the game sets after showing the newer rules

struct Tier {
  std::int32_t points;
  // Number of spins for which the gifts pay. `weekly`: the gift of each week; `welcome`: the gift for reaching the tier
  std::int64_t weekly, welcome;
};
constexpr Tier kTiers[] = {{0, 5, 0},          {100, 6, 5},        {1'000, 8, 10},       {3'000, 10, 15},
                           {8'000, 12, 20},    {20'000, 15, 35},   {50'000, 20, 50},     {120'000, 25, 85},
                           {250'000, 30, 135}, {500'000, 40, 200}, {1'000'000, 60, 330}, {2'500'000, 100, 660}};

VipCfg ConfigOf(std::int32_t level, std::int64_t spin = 0) {
  const Tier& tier = kTiers[level];
  const auto step = float(level);
  VipCfg row{.level = level,
             .needExp = tier.points,
             .coinMult = 1 + step / 20,
             .storeCoinMult = 1 + step / 10,
             .bonusGameMult = 1 + step / 10,
             .clubPtMult = 1 + step / 20,
             .vipPtMult = 1 + step / 20,
             .betMult = 1,
             .expMult = 1 + step / 10};
  row.weekAward.push_back(GoodsCfg{.type = kCoins, .num = tier.weekly * spin});
  if (tier.welcome > 0) row.lvUpReward.push_back(GoodsCfg{.type = kCoins, .num = tier.welcome * spin});
  return row;
}

class VipClub : public FeaturePart {
 public:
  explicit VipClub(const FeatureHost& host) : FeaturePart(host), worth_(host, "vip worth"), groups_(host, "vip group") {
    Answer(COLLECT_VIP_DAILY, &VipClub::GiveWeekly);
    Answer(COLLECT_VIP_UP_REWARD, &VipClub::GiveWelcome);
    TellAtLogin(&VipClub::LoginData);
    host.store.vip = [this](const Player& player) { return *ConfigOf(info_.Of(player)->vipLv).coinMult; };
    // `abNew` is 0 for a group of new players. Only they get more VIP points in higher tiers.
    host.store.vipPoints = [this](const Player& player) {
      const auto info = InfoOf(player);
      return info->abNew == 0 ? double(*ConfigOf(info->vipLv).vipPtMult) : 1;
    };
    host.players.vip = [this](const Player& player) {
      const VipCfg row = ConfigOf(info_.Of(player)->vipLv);
      return Players::VipTimes{.tier = *row.level,
                               .freeCoins = *row.storeCoinMult,
                               .exp = *row.expMult,
                               .clubPoints = *row.clubPtMult,
                               .chests = *row.coinMult};
    };
    host.players.bonusShares.push_back(
        [this](const Player& player) { return double(*ConfigOf(info_.Of(player)->vipLv).bonusGameMult) - 1; });
    host.goods.addVipPoints = [this](const Player& player, std::int64_t points) { Add(player, std::int32_t(points)); };
    OnWish("vip", [this](GatewayClient& client, Player& player, const Wish& wish) {
      SetTier(client, player, std::int32_t(std::clamp<std::int64_t>(wish.Number(), 0, std::ssize(kTiers) - 1)),
              std::int32_t(wish.Number(1)), std::int32_t(wish.Number(2, 1)));
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }
  // The player's VIP data. `abNew`: 0 if the old VIP rules apply, 1 for the newer ones.
  msg::Sub<UserVipInfo> InfoOf(const Player& player) {
    const auto info = info_.Of(player);
    const bool isInFirst = groups_.Of(player) == 1 && !HasBit(player.clientSt, kKnowsNewer) &&
                           Now() < player.createTime * 1000 + kWeekMillis;
    info->abNew = std::int32_t(host_.players.Number(player.userID, kScheme, isInFirst ? 0 : 1));
    return info;
  }

  Rsp_GetPlatInfo LoginData(const Player& player) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{};
    const auto info = InfoOf(player);
    const std::int32_t first = info->abNew == 0 ? 1 : 0;  // the old rules have no tier 0
    for (std::int32_t level = first; level < std::ssize(kTiers); ++level)
      told.cfg->vipCfg.push_back(ConfigOf(level, worth_.Spin(player)));
    told.info = UserCommonInfo();
    told.info->userVipInfo = info;
    loggedIn_.insert(player.userID);
    return told;
  }

  void SetTier(GatewayClient& client, const Player& player, std::int32_t tier, std::int32_t points,
               std::int32_t scheme) {
    const auto info = InfoOf(player);
    Rsp_NotifyVipExpAdd notice{.upLevel = tier > info->vipLv};
    info->vipLv = tier;
    info->abNew = scheme;
    host_.players.SaveValue(player.userID, kScheme, std::to_string(scheme));
    info->vipExp = std::max(points, kTiers[tier].points);
    info_.Keep(player, *info);
    notice.vipInfo = info;
    if (loggedIn_.contains(player.userID))
      client.Send(kPoints, notice);  // the game only knows the tiers after its login
  }

  void Add(const Player& player, std::int32_t points) {
    const auto info = InfoOf(player);
    info->vipExp += points;
    const auto above = std::ranges::upper_bound(kTiers, *info->vipExp, {}, &Tier::points);
    const int tier = std::max(*info->vipLv, std::int32_t(above - kTiers) - 1);
    Rsp_NotifyVipExpAdd notice{.upLevel = tier > info->vipLv};
    info->vipLv = tier;
    info_.Keep(player, *info);
    notice.vipInfo = info;
    if (GatewayClient* const client = host_.goods.ClientOf(player)) client->Send(kPoints, notice);
  }

  void GiveWeekly(GatewayClient& client, Player& player, const Req_CollectVipDaily&) {
    const auto info = InfoOf(player);
    Rsp_CollectVipDaily answer;
    if (info->weekMill < Now()) {
      info->weekMill = Now() + kWeekMillis;
      info_.Keep(player, *info);
      answer.rewardInfo = Pay(client, kTiers[*info->vipLv].weekly * worth_.Spin(player));
    }
    answer.weekMill = *info->weekMill;
    client.Send(Lobby(COLLECT_VIP_DAILY), answer);
  }

  void GiveWelcome(GatewayClient& client, Player& player, const Req_CollectVipLvUp& request) {
    const std::int32_t tier = request.vipLv;
    const auto info = InfoOf(player);
    Rsp_CollectVipLvUp answer;
    if (tier > 0 && tier <= info->vipLv && !HasBit(info->upLvSt, tier)) {
      info->upLvSt = info->upLvSt | 1 << tier;
      info_.Keep(player, *info);
      answer.rewardInfo = Pay(client, kTiers[tier].welcome * worth_.Spin(player));
    }
    answer.upLvSt = *info->upLvSt;
    client.Send(Lobby(COLLECT_VIP_UP_REWARD), answer);
  }

  RewardInfo Pay(GatewayClient& client, std::int64_t coins) {
    host_.players.Pay(client, coins, Players::BalanceReason::ShownLater);
    return {.coin = coins};
  }

  const SeasonWorth worth_;
  const Groups groups_;
  const PlayerRecord<UserVipInfo> info_{host_.players, "vip"};
  std::set<std::int64_t> loggedIn_;  // IDs of players who have got their login data
};

}  // namespace

namespace Vip {
void Add(const FeatureHost& host) { host.gateway.Add<VipClub>(host); }
}  // namespace Vip
