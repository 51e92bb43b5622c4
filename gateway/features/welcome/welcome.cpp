// The welcome week of a new account: each day brings five more tasks, and their points raise the level of a pass.

#include "api/goods_ids.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/mission_counts.h"
#include "gateway/features/pass.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;
using namespace MissionCounts;

namespace {

constexpr std::int32_t kDays = 7, kTasks = 5, kKind = 6, kPass = 8, kPointsID = Define::C_Common::GoodsID::NewTaskPoint,
                       kPoints = 10;
constexpr std::int32_t kLevelPoints[] = {0, 30, 70, 120, 180, 250, 320};
constexpr std::int64_t kTaskCoins = 40'000, kLevelCoins = 300'000;

struct Task {
  Event event;
  std::int64_t first, more;  // target on the first day, and what each further day adds
};
constexpr Task kAllTasks[kTasks] = {
    {kSpin, 10, 15}, {kWinCoins, 200'000, 400'000}, {kBigWin, 1, 1}, {kBetCoins, 500'000, 700'000}, {kFreeGames, 1, 0}};
constexpr Task kChallengeTask{kChallengeItems, 3, 1};  // on every second day, this task replaces the one about bets

constexpr Pass::Rules kRules{
    .type = kPass,
    .name = "Welcome week",
    .levels = std::int32_t(std::size(kLevelPoints)) - 1,
    .tracks = 1,
    .points = [](std::int32_t level) { return kLevelPoints[level]; },
    .goods = [](std::int32_t level, std::int32_t) -> Pass::Goods { return {GoodsLists::Coins(kLevelCoins * level)}; },
    .followsBets = true};

std::int64_t CoinsOn(std::int32_t day, const Pass::Rules& rules) {
  return std::max(kTaskCoins * day * rules.times, rules.Least());
}
msg::Sub<NewbieDayMissionInfo> TasksOf(std::int32_t day, const Pass::Rules& rules) {
  NewbieDayMissionInfo tasks{.day = day};
  for (std::int32_t i = 0; i < kTasks; ++i) {
    const Task& like = kAllTasks[i].event == kBetCoins && day % 2 == 0 ? kChallengeTask : kAllTasks[i];
    MissionInfo task{.eventID = like.event, .missionID = day * 100 + i, .depth = 1, .order = i, .status = kRunning};
    task.target.push_back(
        std::to_string((like.first + like.more * (day - 1)) * (IsCoins(like.event) ? rules.times : 1)));
    task.progress.push_back("0");
    task.propList.push_back(GoodsLists::Coins(CoinsOn(day, rules)));
    task.propList.push_back(GoodsLists::Thing(kPointsID, kPoints));
    tasks.missionInfo.push_back(std::move(task));
  }
  return tasks;
}
bool HasBegun(const NewbieDayMissionInfo& tasks) {
  return std::ranges::any_of(tasks.missionInfo, [](const auto& task) { return task->progress[0] != "0"; });
}

class WelcomeWeek : public FeaturePart {
 public:
  explicit WelcomeWeek(const FeatureHost& host)
      : FeaturePart(host),
        pass_(host, kRules,
              Pass::Place{.load = [this](const Player& player) -> Pass::Info {
                            const auto week = week_.Known(player);
                            return week ? week->userPassInfo : nullptr;
                          },
                          .keep =
                              [this](const Player& player, const Pass::Info& pass) {
                                const auto week = week_.Known(player);
                                if (!week) return;
                                week->userPassInfo = pass;
                                week_.Keep(player, *week);
                              }}) {
    Before(GET_PLAT_INFO, &WelcomeWeek::EndWeek);
    TellAtLogin(&WelcomeWeek::LoginData);
    OnSpin(&WelcomeWeek::CountSpin);
    host.goods.onUsed.push_back([this](const Player& player, int propID, int count) {
      if (propID == kToken) CountTasks(player, {{kChallengeItems, count}});
    });
    Answer(COLLECT_NEWBIE_AWARD, &WelcomeWeek::Collect);
    Answer<Req_CollectPassAward>(
        COLLECT_PASS_AWARD, kPass,
        [this](GatewayClient& client, Player& player, const auto& request) { pass_.Collect(client, player, request); });
    // "welcome day 2 1" in next_events.txt: the week began two days ago, and all tasks are complete. Only works before
    // a login.
    OnWish("welcome day",
           [this](Player& player, const Wish& wish) { StartWeek(player, int(wish.Number()), wish.Number(1) > 0); });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  NewbieTaskInfo StartWeek(const Player& player, int day, bool isDone) {
    const std::int64_t start = Calendar::Begin(Calendar::DayOf(Now()) - day);
    NewbieTaskInfo week{.freshUser = 1,
                        .startTime = start,
                        .endTime = start + kDays * kDayMillis,
                        .userPassInfo = UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0}};
    for (std::int32_t each = 1; each <= kDays; ++each) {
      week.dayMissionInfo.push_back(TasksOf(each, pass_.For(player)));
      for (const auto& task : week.dayMissionInfo.back()->missionInfo)
        if (isDone) task->status = kDone, task->progress = task->target;
    }
    week_.Keep(player, week);
    return week;
  }

  // Adapts tasks and rewards to the player's bets, which may have risen.
  void FollowBets(const Player& player, NewbieTaskInfo& week) {
    const Pass::Rules rules = pass_.For(player);
    for (auto& day : week.dayMissionInfo)
      if (!HasBegun(*day))
        day = TasksOf(day->day, rules);
      else
        for (const auto& task : day->missionInfo)
          if (task->status != kCollected) Raise(task->propList.front()->num, CoinsOn(day->day, rules));
    week_.Keep(player, week);
  }

  // After the end of the week, sends the unclaimed rewards by mail.
  void EndWeek(const Player& player) {
    const auto week = week_.Known(player);
    if (!week) return;
    if (Now() < week->endTime) return FollowBets(player, *week);
    RewardInfo left;
    std::int32_t points = 0;
    for (const auto& day : week->dayMissionInfo)
      for (const auto& task : day->missionInfo) {
        if (task->status != kDone) continue;
        task->status = kCollected;
        points += kPoints;
        AddTo(left, *task->propList.front());
      }
    kRules.AddPoints(*week->userPassInfo, points);
    if (!pass_.For(player).Take(*week->userPassInfo, left) && points == 0) return;
    week_.Keep(player, *week);
    Mailbox(host_).SendLeft(player, kRules.name, left);
  }

  Rsp_GetPlatInfo LoginData(const Player& player) {
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.newbieTaskCfg = NewbieTaskCfg{.passCfg = pass_.For(player).Config()}};
    told.info = UserCommonInfo();
    told.info->userNewbieTaskInfo = week_.Known(player);
    // Starts the week at the first login, so that the player's first spins count for its tasks.
    if (!told.info->userNewbieTaskInfo && player.totalSpin == 0)
      told.info->userNewbieTaskInfo = StartWeek(player, 0, false);
    if (told.info->userNewbieTaskInfo) told.info->userNewbieTaskInfo->showChallengeRank = 1;
    return told;
  }

  void CountSpin(GatewayClient&, Player& player, const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
    CountTasks(player, MissionCounts::Of(machine, spin));
  }
  void CountTasks(const Player& player, const std::map<int, std::int64_t>& did) {
    const auto week = week_.Known(player);
    if (!week) return;
    if (Now() >= week->endTime) return EndWeek(player);
    const std::int64_t today = (Now() - week->startTime) / kDayMillis + 1;
    Update_UserMissionInfo news;
    for (const auto& day : week->dayMissionInfo)
      for (const auto& task : day->missionInfo)
        if (const auto step = did.find(task->eventID);
            day->day <= today && task->status == kRunning && step != did.end() && step->second > 0)
          Add(*task, kKind, step->second, news);
    if (news.speed.empty()) return;
    week_.Keep(player, *week);
    if (GatewayClient* const client = host_.goods.ClientOf(player)) client->Send(Lobby(MISSION_UPDATE), news);
  }

  void Collect(GatewayClient& client, Player& player, const Req_CollectNewbieMF& request) {
    const auto week = week_.Known(player);
    if (!week || Now() >= week->endTime) return Refuse(client, COLLECT_NEWBIE_AWARD);
    for (const auto& day : week->dayMissionInfo)
      for (const auto& task : day->missionInfo) {
        if (day->day != request.colDay || task->missionID != request.missionID || task->status == kRunning) continue;
        RewardInfo reward{.coin = *task->propList.front()->num};
        reward.rewardGoods.push_back(Pro_GoodsInfo{.id = kPointsID, .type = 1, .num = kPoints});
        // After a reconnect, the game may request a reward again, and gets the same reply.
        if (task->status == kDone) {
          task->status = kCollected;
          kRules.AddPoints(*week->userPassInfo, kPoints);
          week_.Keep(player, *week);
          host_.players.Pay(client, reward.coin, Players::BalanceReason::ShownLater);
        }
        client.Send(Lobby(NOTIFY_USER_PASS_INFO),
                    Rsp_NotifyUserPassInfo{.type = kPass, .userPassInfo = week->userPassInfo});
        client.Send(Lobby(COLLECT_NEWBIE_AWARD), Rsp_CollectNewbieMF{.colDay = *request.colDay,
                                                                     .missionID = *request.missionID,
                                                                     .rewardInfo = std::move(reward),
                                                                     .missionInfo = task});
        return;
      }
    Refuse(client, COLLECT_NEWBIE_AWARD);
  }

  Pass pass_;
  const PlayerRecord<NewbieTaskInfo> week_{host_.players, "welcome week"};  // saved only for players who take part
};

}  // namespace

namespace Welcome {
void Add(const FeatureHost& host) { host.gateway.Add<WelcomeWeek>(host); }
}  // namespace Welcome
