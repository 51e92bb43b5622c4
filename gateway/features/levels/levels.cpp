// Rewards for new levels, boosts for XP and coins, and level rushes. In a rush, the player gets rewards for reaching
// three levels in time.

#include <optional>
#include <set>

#include "gateway/features/bingo/bingo_cards.h"
#include "gateway/features/calendar.h"
#include "gateway/features/event_days.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/groups.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

// The multiplier of rewards rises every 10 levels. From level 100 on, it rises every 100 levels.
constexpr std::int64_t kHundredsFrom = 100;
std::int64_t StepAt(std::int64_t level) { return level < kHundredsFrom ? 10 : 100; }
float MultOf(std::int64_t level) {
  const std::int64_t steps =
      std::min(level, kHundredsFrom) / 10 + std::max<std::int64_t>(level - kHundredsFrom, 0) / 100;
  return 1 + float(steps) / 10;
}

constexpr const char* kRushDay = "level rush day";
constexpr std::int64_t kFirstRush = 37, kRushInterval = 25, kLevelStep = 2, kTargets = 3;
constexpr std::chrono::seconds kRushTime = 2h;
constexpr std::int64_t kCoins = 100'000, kFinalCoins = 600'000;
constexpr std::int64_t kMinSpins = 5;  // the rush's last reward is worth at least this many spins

class LevelKeeper : public FeaturePart {
 public:
  void Left(GatewayClient& client) override { here_.erase(&client); }
  explicit LevelKeeper(const FeatureHost& host)
      : FeaturePart(host), activities_(host), cards_(host), groups_(host, "rush group") {
    host.players.addToLevel = [this](const Player& player, Pro_PointLevelUpInfo& level) { AddToLevel(player, level); };
    host.players.expTimes.push_back(
        [this](const Player& player) { return double(Times(player, GoodsLists::kDoubleExp)); });
    host.players.onLevel.push_back(
        [this](GatewayClient& client, Player& player, std::int64_t before) { Reached(client, player, before); });
    for (const std::int32_t command : {GET_PLAT_INFO, REFRESH_ACTIVE_CFG_DATA})
      Before(command, &LevelKeeper::BeginOnItsDay);
    Before(GET_PLAT_INFO, &LevelKeeper::FollowBets);
    TellAtLogin(&LevelKeeper::LoginData);
    // `wish` has two numbers: seconds of double XP, and seconds of double coins
    OnWish("boost", [this](Player& player, const Wish& wish) {
      RewardInfo reward;
      for (const std::int32_t prop : {GoodsLists::kDoubleExp, GoodsLists::kDoubleCoin})
        if (const std::int64_t seconds = wish.Number(std::size_t(prop - GoodsLists::kDoubleExp)); seconds > 0)
          reward.propInfo.push_back(PropExpireInfo{.propID = prop, .time = std::int32_t(seconds)});
      host_.goods.Give(player, reward);
    });
    // Starts a level rush, an event with rewards for new levels.
    OnWish("rush", [this](GatewayClient& client, Player& player, const Wish& wish) {
      Begin(client, player, wish.Number() == 2);
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }

  std::int64_t Times(const Player& player, int prop) const {
    std::int64_t times = 1;
    for (const auto& boost : host_.goods.Timed(player, prop))
      times = std::max<std::int64_t>(times, boost->subPropID == GoodsLists::kFivefold ? 5 : 2);
    return times;
  }
  void AddToLevel(const Player& player, Pro_PointLevelUpInfo& level) const {
    level.mult = MultOf(level.pointLvl);
    const double vip = host_.store.vip ? host_.store.vip(player) : 1;
    const auto& coins = level.rewardGoods.front();
    // Boosts only count for levels that the player has reached, not for the preview of the next level.
    const bool isReached = level.pointLvl <= player.level;
    // The coins grow with the level and with the player's bets.
    const Player now = host_.players.Grown(player);
    const std::int64_t num = std::max(
        {std::int64_t(std::llround(double(coins->num) * level.mult)), now.ScaleCoins(coins->num), now.MinimumEarned()});
    coins->num = std::llround(double(num) * vip) * (isReached ? Times(player, GoodsLists::kDoubleCoin) : 1);
  }

  Rsp_GetPlatInfo LoginData(const GatewayClient& client, const Player& player) {
    here_.insert(&client);
    Rsp_GetPlatInfo told;
    told.info = UserCommonInfo();
    told.info->nextLevelInfo = host_.players.LevelInfo(player, player.level + 1);
    const std::int64_t next = (player.level / StepAt(player.level) + 1) * StepAt(player.level);
    told.info->multInfo =
        MultInfo{.lvMult = MultOf(player.level), .nextMult = MultOf(next), .nextMultLv = std::int32_t(next)};
    if (const auto rush = Rush(player)) told.info->levelRushInfo = rush;
    return told;
  }

  // --- The level rush ---

  msg::Sub<UserLevelRushInfo> Rush(const Player& player) const {
    const auto rush = rush_.Of(player);
    return rush->expireTime > Now() ? rush : nullptr;
  }
  static std::int64_t TaskCoins(const Player& player, std::int64_t place) {
    return std::max(player.ScaleCoins(kCoins * place), player.MinimumGift() * place);
  }
  static std::int64_t GrandCoins(const Player& player) {
    return std::max(player.ScaleCoins(kFinalCoins), player.MinimumGift() * kMinSpins);
  }
  static std::vector<msg::Sub<LevelRushTask>> TasksFor(const Player& player, std::int64_t step = kLevelStep) {
    std::vector<msg::Sub<LevelRushTask>> tasks;
    for (std::int64_t i = 1; i <= kTargets; ++i) {
      LevelRushTask task{.reachLevel = std::int32_t(player.level + i * step)};
      task.awards.push_back(GoodsLists::Coins(TaskCoins(player, i)));
      if (i > 1) task.awards.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, i * 15min));
      tasks.push_back(std::move(task));
    }
    return tasks;
  }
  UserNewLevelRushInfo BeginNew(const Player& player, std::int64_t step, std::int64_t end) {
    UserNewLevelRushInfo rush{.finishAwards = BingoCards::kPool * BingoCards::StakeFor(player), .expireTime = end};
    rush.tasks = TasksFor(player, step);
    cards_.AddTo(player, rush);
    activities_.Begin(player, CLevel::NewLevelRush);
    activities_.Change(player, CLevel::NewLevelRush, rush);
    return rush;
  }
  // If today's event is a level rush, starts it.
  void BeginOnItsDay(const Player& player) {
    const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
    if (!Calendar::hasHolidays || !EventDays::AreFor(player, today) || IsInRush(player) ||
        EventDays::OfDay(today).activity != CLevel::NewLevelRush ||
        host_.players.Number(player.userID, kRushDay) >= today)
      return;
    host_.players.SaveValue(player.userID, kRushDay, std::to_string(today));
    const std::int64_t midnight = Calendar::NextDay(host_.gateway.nowMillis()) / 1000;
    BeginNew(player, /*step=*/1, std::max(midnight, Now() + kRushTime.count()));
  }
  void Begin(GatewayClient& client, const Player& player, bool isNewStyle) {
    if (isNewStyle) {
      UserNewLevelRushInfo rush = BeginNew(player, kLevelStep, Now() + kRushTime.count());
      if (!here_.contains(&client)) return;
      return client.Send(Lobby(NOTIFY_NEW_LEVEL_RUSH_INIT),
                         Rsp_NewNotifyRushInit{.levelRushInfo = std::move(rush), .first = groups_.Of(player)});
    }
    UserLevelRushInfo rush{.expireTime = std::int32_t(Now() + kRushTime.count())};
    rush.tasks = TasksFor(player);
    rush.finishAwards.push_back(GoodsLists::Coins(GrandCoins(player)));
    rush_.Keep(player, rush);
    if (here_.contains(&client))
      client.Send(Lobby(NOTIFY_LEVEL_RUSH_INIT), Rsp_NotifyRushInit{.levelRushInfo = std::move(rush)});
  }

  // Raises the rewards if the player now bets more.
  static bool RaiseTasks(const Player& player, const std::vector<msg::Sub<LevelRushTask>>& tasks) {
    bool isMore = false;
    for (std::size_t i = 0; i < tasks.size(); ++i)
      isMore |= Raise(tasks[i]->awards.front()->num, TaskCoins(player, std::int64_t(i) + 1));
    return isMore;
  }
  void FollowBets(const Player& player) const {
    const Player now = host_.players.Grown(player);
    if (const auto rush = Rush(player); rush && RaiseTasks(now, rush->tasks)) {
      Raise(rush->finishAwards.front()->num, GrandCoins(now));
      rush_.Keep(player, *rush);
    }
    const auto rush = activities_.Standing<UserNewLevelRushInfo>(player, CLevel::NewLevelRush);
    if (!rush || rush->expireTime <= Now() || !RaiseTasks(now, rush->tasks)) return;
    Raise(rush->finishAwards, BingoCards::kPool * BingoCards::StakeFor(now));
    activities_.Change(player, CLevel::NewLevelRush, *rush);
  }

  // Returns how many rushes have begun on the way to this level.
  static std::int64_t RushesAt(std::int64_t level) {
    return level < kFirstRush ? 0 : (level - kFirstRush) / kRushInterval + 1;
  }

  bool IsInRush(const Player& player) const {
    const auto rush = Rush(player);
    const auto newRush = activities_.Standing<UserNewLevelRushInfo>(player, CLevel::NewLevelRush);
    return (rush && player.level < rush->tasks.back()->reachLevel) ||
           (newRush && !newRush->tasks.empty() && newRush->expireTime > Now() &&
            player.level < newRush->tasks.back()->reachLevel);
  }
  void Reached(GatewayClient& client, Player& player, std::int64_t before) {
    FollowBets(player);
    const bool runs = IsInRush(player);
    const auto rush = Rush(player);
    const auto newRush = activities_.Standing<UserNewLevelRushInfo>(player, CLevel::NewLevelRush);
    if (rush) GiveFor(client, player, *rush);
    if (newRush && newRush->expireTime > Now()) GiveFor(client, player, *newRush);
    const std::int64_t rushes = RushesAt(player.level);
    if (!runs && rushes > RushesAt(before)) Begin(client, player, rushes % 2 != 0);
  }

  // Adds up the rewards of the target levels that the player has newly reached. Returns none if there is no such level.
  template <class Notice, class Rush>
  std::optional<Notice> TakeReached(const Player& player, const Rush& rush) {
    const std::string note = "rush given " + std::to_string(*rush.tasks.back()->reachLevel);
    const std::int64_t given = host_.players.Number(player.userID, note);
    std::optional<Notice> notice;
    RewardInfo reward;
    for (const auto& task : rush.tasks) {
      if (task->reachLevel > player.level || task->reachLevel <= given) continue;
      for (const auto& award : task->awards) AddTo(reward, *award);
      notice.emplace().reachLevel = task->reachLevel;
    }
    if (!notice) return notice;
    notice->rewardInfo = std::move(reward);
    host_.players.SaveValue(player.userID, note, std::to_string(player.level));
    return notice;
  }

  void GiveFor(GatewayClient& client, Player& player, const UserLevelRushInfo& rush) {
    auto notice = TakeReached<Rsp_NotifyRushReward>(player, rush);
    if (!notice) return;
    host_.goods.Give(player, *notice->rewardInfo);
    if (player.level >= rush.tasks.back()->reachLevel) {
      RewardInfo all;
      for (const auto& award : rush.finishAwards) AddTo(all, *award);
      host_.goods.Give(player, all);
      notice->finishRewardInfo = std::move(all);
    }
    client.Send(Lobby(NOTIFY_LEVEL_RUSH_REWARD), *notice);
  }
  void GiveFor(GatewayClient& client, Player& player, const UserNewLevelRushInfo& rush) {
    auto notice = TakeReached<Rsp_NewNotifyRushReward>(player, rush);
    if (!notice) return;
    notice->first = groups_.Of(player);
    host_.goods.Give(player, *notice->rewardInfo);
    if (player.level >= rush.tasks.back()->reachLevel) {
      notice->down = 1;
      notice->curBingoIndex = cards_.Deal(player, rush.finishAwards / BingoCards::kPool);
      cards_.Tell(player);
    }
    client.Send(Lobby(NOTIFY_NEW_LEVEL_RUSH_REWARD), *notice);
  }

  Activities activities_;
  BingoCards cards_;
  // A level rush is an event with rewards for new levels. Players in group 1 see it on a page, others in banners.
  const Groups groups_;
  const PlayerRecord<UserLevelRushInfo> rush_{host_.players, "level rush"};
  std::set<const GatewayClient*> here_;  // connections that have received their login data
};

}  // namespace

namespace Levels {
void Add(const FeatureHost& host) { host.gateway.Add<LevelKeeper>(host); }
}  // namespace Levels
