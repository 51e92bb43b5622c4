// The welcome week of a new account: each day brings five more tasks, and their points the levels of a pass. Whoever
// began to play with the game that has it takes part.

#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mission_counts.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace MissionCounts;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr const char* kNote = "welcome week";  // a NewbieTaskInfo
constexpr std::int64_t kDayLength = 86'400'000;
constexpr std::int32_t kDays = 7, kTasks = 5, kKind = 6, kPass = 8, kPointsID = 30014, kPoints = 10;
constexpr std::int32_t kLevelPoints[] = {0, 30, 70, 120, 180, 250, 320};
constexpr std::int64_t kTaskCoins = 40'000, kLevelCoins = 300'000;

struct Task {
  Event event;
  std::int64_t first, more;  // on the first day, and with each further one
};
constexpr Task kAllTasks[kTasks] = {
    {kSpin, 10, 15}, {kWinCoins, 200'000, 400'000}, {kBigWin, 1, 1}, {kBetCoins, 500'000, 700'000}, {kFreeGames, 1, 0}};

class WelcomeWeek : public MessageTable {
 public:
  explicit WelcomeWeek(const FeatureHost& host) : host_(host) {
    host.gateway.additions.emplace(Private(GET_PLAT_INFO),
                                   [this](const GatewayClient& client) { return Told(client); });
    host.tables.OnAnswer([this](GatewayClient& client, const SlotMachine&, Slot2::Rsp_Spin& spin, bool isNew) {
      if (isNew) Count(client, spin);
    });
    On<Req_CollectNewbieMF>(Private(COLLECT_NEWBIE_AWARD), [this](GatewayClient& client, const auto& request) {
      Player* const player = host_.players.Of(client);
      if (player && !Collect(client, *player, request))
        client.Send(Private(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = COLLECT_NEWBIE_AWARD, .code = 2});
    });
    // The game hears of it when it logs in.
    host.events.On("welcome day", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client)) Begin(*player, int(wish.Number()), wish.Number(1) > 0);
    });
  }

  // Other passes are collected by the same message.
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != Private(COLLECT_PASS_AWARD)) return MessageTable::Received(client, message);
    const auto request = msg::Parse<Req_CollectPassAward>(message.body);
    Player* const player = host_.players.Of(client);
    if (!request || !player || request->type != kPass) return false;
    if (!CollectLevel(client, *player, request->lv))
      client.Send(Private(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = COLLECT_PASS_AWARD, .code = 2});
    return true;
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }
  msg::Sub<NewbieTaskInfo> Load(const Player& player) {  // none: he has no part in it
    const std::string kept = host_.players.Note(player.userID, kNote);
    return kept.empty() ? nullptr : msg::Parse<NewbieTaskInfo>(kept);
  }
  void Keep(const Player& player, const NewbieTaskInfo& week) {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(week));
  }

  NewbieTaskInfo Begin(const Player& player, int day, bool isDone) {
    constexpr std::int64_t kHour = 3'600'000;
    const std::int64_t start = Now() - Now() % kHour - day * kDayLength;
    NewbieTaskInfo week{.freshUser = 1,
                        .startTime = start,
                        .endTime = start + kDays * kDayLength,
                        .userPassInfo = UserPassInfo{.lv = 0, .exp = 0, .plusFlag = 0}};
    for (std::int32_t each = 1; each <= kDays; ++each) {
      NewbieDayMissionInfo tasks{.day = each};
      for (std::int32_t i = 0; i < kTasks; ++i) {
        const std::string target = std::to_string(kAllTasks[i].first + kAllTasks[i].more * (each - 1));
        MissionInfo task{.eventID = kAllTasks[i].event,
                         .missionID = each * 100 + i,
                         .depth = 1,
                         .order = i,
                         .status = isDone ? kDone : kRunning};
        task.target.push_back(target);
        task.progress.push_back(isDone ? target : "0");
        task.propList.push_back(GoodsLists::Coins(kTaskCoins * each));
        task.propList.push_back(GoodsLists::Thing(kPointsID, kPoints));
        tasks.missionInfo.push_back(std::move(task));
      }
      week.dayMissionInfo.push_back(std::move(tasks));
    }
    Keep(player, week);
    return week;
  }

  // The week is over: finished tasks and reached levels that he hasn't collected are paid all the same.
  void PayWhatIsLeft(Player& player, NewbieTaskInfo& week) {
    RewardInfo left{.coin = 0};
    UserPassInfo& pass = *week.userPassInfo;
    for (const auto& day : week.dayMissionInfo)
      for (const auto& task : day->missionInfo)
        if (task->status == kDone) {
          task->status = kCollected;
          left.coin += kTaskCoins * day->day;
          AddPoints(pass);
        }
    std::int64_t& collected = Collected(pass);
    for (std::int32_t level = 1; level <= pass.lv; ++level)
      if (!HasBit(collected, level)) {
        collected |= std::int64_t(1) << level;
        left.coin += kLevelCoins * level;
      }
    if (left.coin < 1) return;
    Keep(player, week);
    host_.goods.Give(player, left, Players::Why::Gift);  // nobody shows it
  }
  static void AddPoints(UserPassInfo& pass) {
    pass.exp += kPoints;
    while (pass.lv + 1 < std::ssize(kLevelPoints) && pass.exp >= kLevelPoints[pass.lv + 1]) pass.lv += 1;
  }
  static std::int64_t& Collected(UserPassInfo& pass) {
    if (pass.allColStatus.empty()) {
      PassColStatus free{.passType = 0};
      free.colStatus.push_back(0);
      pass.allColStatus.push_back(std::move(free));
    }
    return pass.allColStatus[0]->colStatus[0];
  }

  std::string Told(const GatewayClient& client) {
    Player* const player = host_.players.Of(client);
    if (!player) return "";
    if (const auto week = Load(*player); week && Now() >= week->endTime) PayWhatIsLeft(*player, *week);
    Rsp_GetPlatInfo told;
    PassInfo pass;
    for (std::int32_t level = 0; level < std::ssize(kLevelPoints); ++level) {
      PassLevelCfg row{.lv = level, .exp = kLevelPoints[level]};
      PassRewardCfg free{.passType = 0};
      if (level > 0) free.goodsCfg.push_back(GoodsLists::Coins(kLevelCoins * level));
      row.allRewardCfg.push_back(std::move(free));
      pass.levelCfgs.push_back(std::move(row));
    }
    told.cfg = PlatCommonCfg{.newbieTaskCfg = NewbieTaskCfg{.passCfg = std::move(pass)}};
    told.info = UserCommonInfo();
    told.info->userNewbieTaskInfo = Load(*player);
    // He begins with his first login, and plays a machine before he sees any of it.
    if (!told.info->userNewbieTaskInfo && player->totalSpin == 0)
      told.info->userNewbieTaskInfo = Begin(*player, 0, false);
    return msg::Serialize(told);
  }

  void Count(GatewayClient& client, const Slot2::Rsp_Spin& spin) {
    const Player* const player = host_.players.Of(client);
    const auto week = player ? Load(*player) : nullptr;
    if (!week || Now() >= week->endTime) return;
    const auto did = MissionCounts::Of(spin);
    const std::int64_t today = (Now() - week->startTime) / kDayLength + 1;
    Update_UserMissionInfo news;
    for (const auto& day : week->dayMissionInfo)
      for (const auto& task : day->missionInfo)
        if (const auto step = did.find(task->eventID);
            day->day <= today && task->status == kRunning && step != did.end() && step->second > 0)
          Add(*task, kKind, step->second, news);
    if (news.speed.empty()) return;
    Keep(*player, *week);
    client.Send(Private(MISSION_UPDATE), news);
  }

  bool Collect(GatewayClient& client, Player& player, const Req_CollectNewbieMF& request) {
    const auto week = Load(player);
    if (!week || Now() >= week->endTime) return false;
    for (const auto& day : week->dayMissionInfo)
      for (const auto& task : day->missionInfo) {
        if (day->day != request.colDay || task->missionID != request.missionID || task->status == kRunning) continue;
        RewardInfo reward{.coin = kTaskCoins * day->day};
        reward.rewardGoods.push_back(Pro_GoodsInfo{.id = kPointsID, .type = 1, .num = kPoints});
        // After a lost connection the game asks again for what it may not have heard.
        if (task->status == kDone) {
          task->status = kCollected;
          AddPoints(*week->userPassInfo);
          Keep(player, *week);
          host_.players.Pay(client, reward.coin, Players::Why::ShownLater);
        }
        client.Send(Private(NOTIFY_USER_PASS_INFO),
                    Rsp_NotifyUserPassInfo{.type = kPass, .userPassInfo = week->userPassInfo});
        client.Send(Private(COLLECT_NEWBIE_AWARD), Rsp_CollectNewbieMF{.colDay = *request.colDay,
                                                                       .missionID = *request.missionID,
                                                                       .rewardInfo = std::move(reward),
                                                                       .missionInfo = task});
        return true;
      }
    return false;
  }

  // It is paid once, and told again to who asks again after a lost connection.
  bool CollectLevel(GatewayClient& client, Player& player, std::int32_t level) {
    const auto week = Load(player);
    if (!week || Now() >= week->endTime || level < 1 || level > week->userPassInfo->lv) return false;
    std::int64_t& collected = Collected(*week->userPassInfo);
    const std::int64_t coins = kLevelCoins * level;
    if (!HasBit(collected, level)) {
      collected |= std::int64_t(1) << level;
      Keep(player, *week);
      host_.players.Pay(client, coins, Players::Why::ShownLater);
    }
    client.Send(Private(NOTIFY_USER_PASS_INFO),
                Rsp_NotifyUserPassInfo{.type = kPass, .userPassInfo = week->userPassInfo});
    client.Send(Private(COLLECT_PASS_AWARD), Rsp_CollectPassAward{.type = kPass, .rewards = RewardInfo{.coin = coins}});
    return true;
  }

  const FeatureHost host_;
};

}  // namespace

namespace Welcome {
void Add(const FeatureHost& host) { host.gateway.Add<WelcomeWeek>(host); }
}  // namespace Welcome
