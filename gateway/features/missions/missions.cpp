// Daily and weekly missions. They bring coins, stars for the season's pass, and points for chests.

#include <chrono>

#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/bet_table.h"
#include "gateway/features/activities.h"
#include "gateway/features/calendar.h"
#include "gateway/features/event_days.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/holiday/holidays.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/mission_counts.h"
#include "gateway/features/missions/mission_pass.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/wishes.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace MissionCounts;

namespace {

constexpr const char* kDayNote = "missions day";
constexpr std::int32_t kUnlockLevel = 6, kFeatureID = 4;
constexpr std::int64_t kFirstMonday = 4;  // days since January 1, 1970 until the first Monday

enum Page { kDaily = 1, kWeekly = 2, kLegend = 7 };  // lists of missions, with their numbers in the game's messages
// kinds of rewards that the game can request
enum Asked { kMission = 1, kWeekMission = 2, kChest = 3, kWeekChest = 4 };

struct Task {
  Event event;
  // How often the event must happen. For missions that count coins: the number of coins at the lowest bet.
  std::int64_t target;
};
// A kind of daily mission. `target`, `great`, `legend`: what to reach in a small, a great and a legendary mission.
struct Kind {
  Event event;
  std::int64_t target, great, legend;
  std::int32_t fromLevel = 0;  // level from which players can get this mission; 0: any
};
constexpr Kind kKinds[] = {
    {kSpin, 40, 75, 100},  {kWinCoins, 1'000'000, 2'000'000, 3'000'000},
    {kFreeGames, 1, 1, 2}, {kBetCoins, 1'200'000, 2'000'000, 3'000'000},
    {kBigWin, 2, 5, 6},    {kChallengeItems, 6, 12, 25, /*fromLevel=*/7},
};
constexpr std::int32_t kSmallMissions = 3;

// On the first day of an event, the first daily mission is one that also helps the player in the event.
struct EventMission {
  CLevel event;
  Event mission;
};
constexpr EventMission kEventMissions[] = {{CLevel::NewLevelRush, kBetCoins},
                                           {CLevel::GroupRank, kSpin},
                                           {CLevel::Star_Jounery, kSpin},
                                           {CLevel::Lottery, kSpin},
                                           {CLevel::Pyramid, kBigWin}};

struct Steps {
  Event event;
  std::int64_t targets[3];
};
constexpr Steps kWeekSteps[] = {
    {kSpin, {100, 300, 700}},
    {kBetCoins, {3'000'000, 9'000'000, 24'000'000}},
    {kWinCoins, {3'000'000, 9'000'000, 24'000'000}},
    {kBigWin, {5, 15, 30}},
    {kFreeGames, {3, 8, 15}},
    {kChallengeItems, {50, 150, 350}},
};
constexpr std::int32_t kSteps = 3, kStars = 10, kGreatStars = 20, kChestPoints = 10, kGreatPoints = 20;
constexpr std::int32_t kChestTargets[] = {30, 90, 180};
// Coins of the rewards, for a player with the lowest bet.
constexpr std::int64_t kChestCoins[] = {150'000, 300'000, 450'000}, kWeekCoins = 900'000;
constexpr std::int32_t kChestDiamonds[] = {0, 20, 50}, kWeekDiamonds = 100;
constexpr std::int64_t kCoins = 150'000, kGreatCoins = 300'000, kLegendCoins = 450'000,
                       kStepCoins[kSteps] = {150'000, 300'000, 600'000};
constexpr auto kDoubleTime = std::chrono::minutes(30);
constexpr std::int32_t kRoyal = 1, kStamps = 3;  // kind and number of the stamps that a legendary mission brings

class MissionBoard : public ActivityPart {
 public:
  explicit MissionBoard(const FeatureHost& host) : ActivityPart(host), pass_(host), holiday_(host) {
    Activities::Make(CLevel::Legend, {.config = [](const Player&) {
                       return msg::Serialize(ActiveLegendMCfg{.legendMLockLv = kUnlockLevel});
                     }});
    OnCollect(CLevel::Legend, [this](auto& client, Player& player, const auto&) { CollectLegend(client, player); });
    // if a day or a week has ended, Load sends its unclaimed rewards by mail
    Before(GET_PLAT_INFO, [this](const Player& player) { Load(player); });
    host.players.endMissions = [this](const Player& player) { Load(player); };
    Answer<Req_GetMissionInfo>(
        GET_MISSION_INFO, [this](GatewayClient& client, Player& player, const auto&) { Tell(client, *Load(player)); });
    Answer(COLLECT_MISSION_AWARD, &MissionBoard::Collect);
    Answer<Req_CollectPassAward>(
        COLLECT_PASS_AWARD, MissionPass::kType,
        [this](GatewayClient& client, Player& player, const auto& request) { pass_.Collect(client, player, request); });
    Answer<Req_MissionGear>(MISSION_GEAR, [this](GatewayClient& client, Player&, const auto&) {
      const std::int32_t gear = IsLastWeek() ? 1 : kGear;
      client.Send(
          Lobby(MISSION_GEAR),
          Rsp_MissionGear{.missionGear = gear, .addLvGear = gear, .lastMissionGear = kGear, .lastAddLvGear = kGear});
    });
    Answer(GOLD_EXCHANGE_PASS, &MissionBoard::SellLevels);
    Answer<Req_OpenPassTreasureChest>(
        OPEN_PASS_TREASURE_CHEST, [this](GatewayClient& client, Player& player, const auto&) {
          RewardInfo reward;
          if (pass_.OpenChest(player, reward))
            client.Send(Lobby(OPEN_PASS_TREASURE_CHEST), Rsp_OpenPassTreasureChest{.rewards = std::move(reward)});
          else
            Refuse(client, OPEN_PASS_TREASURE_CHEST);
        });
    SellPass();
    OnSpin(&MissionBoard::CountSpin);
    host.goods.onUsed.push_back([this](const Player& player, int propID, int count) {
      if (propID == kToken) Count(player, {{kChallengeItems, count}});
    });
    TellAtLogin(&MissionBoard::LoginData);
    OnWish("missions", [this](GatewayClient& client, Player& player, const Wish& wish) {
      Finish(client, player, int(wish.Number()));
    });
    OnWish("missions week", [this](GatewayClient& client, Player& player, const Wish& wish) {
      FinishWeek(client, player, int(wish.Number(0, 1)));
    });
    OnWish("missions stars",
           [this](Player& player, const Wish& wish) { pass_.AddStars(player, std::int32_t(wish.Number())); });
  }

 private:
  using Missions = std::vector<msg::Sub<MissionInfo>>;

  std::int64_t Today() const { return Calendar::DayOf(host_.gateway.nowMillis()); }
  static std::int64_t WeekOf(std::int64_t day) { return (day - kFirstMonday) / 7; }

  Rsp_GetPlatInfo LoginData(const Player& player) const {
    constexpr std::int64_t kNews = 3 * kDaySeconds;
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.passInfo = pass_.Config(player), .missionUnlockLv = kUnlockLevel};
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kFeatureID, .needLv = kUnlockLevel});
    // The game announces the new pass during the first three days of a season.
    if (player.level >= kUnlockLevel) {
      IndependentCfg news;
      news.missionPassTime = {pass_.SeasonStart() * std::int64_t(1000), (pass_.SeasonStart() + kNews) * 1000};
      told.cfg->indepCfg = std::move(news);
    }
    return told;
  }

  // --- New missions ---

  static MissionInfo Make(const Player& player, Task task, std::int32_t order) {
    const std::int64_t target =
        IsCoins(task.event) ? task.target * (player.proposedBet / BetTable::kFirst) : task.target;
    MissionInfo mission{
        .eventID = task.event, .missionID = order + 1, .depth = 1, .point = kStars, .order = order, .status = kRunning};
    mission.target.push_back(std::to_string(target));
    mission.progress.push_back("0");
    return mission;
  }

  // Returns the kinds of missions in the order for this day. The first three are small missions, and the fourth is a
  // larger one.
  static std::vector<Kind> KindsOf(const Player& player, std::int64_t day) {
    std::vector<Kind> kinds;
    std::ranges::copy_if(kKinds, std::back_inserter(kinds),
                         [&](const Kind& kind) { return player.level >= kind.fromLevel; });
    const std::int64_t all = std::ssize(kinds), first = (day * (kSmallMissions + 1) - day / all) % all;
    std::ranges::rotate(kinds, kinds.begin() + first);
    const EventDays::Event today = EventDays::OfDay(day);
    const auto* const helpful = std::ranges::find(kEventMissions, today.activity, &EventMission::event);
    if (!EventDays::AreFor(player, day) || today.first != day || helpful == std::end(kEventMissions)) return kinds;
    const auto kind = std::ranges::find(kinds, helpful->mission, &Kind::event);
    std::rotate(kinds.begin(), kind, kind + 1);
    return kinds;
  }
  static msg::Sub<DailyMission> NewDay(const Player& player, std::int64_t day) {
    const bool isDoubled = Calendar::hasHolidays && EventDays::AreFor(player, day) && EventDays::DoublesMissions(day);
    DailyMission daily{.bigUnlock = 0, .wmProgress = 0, .dSt = 0, .doulbeSt = isDoubled};
    const std::vector<Kind> kinds = KindsOf(player, day);
    for (std::int32_t order = 0; order < kSmallMissions; ++order) {
      const Kind& kind = kinds[std::size_t(order)];
      MissionInfo mission = Make(player, {kind.event, kind.target}, order);
      mission.missionPoint = kChestPoints;
      daily.missionList.push_back(std::move(mission));
    }
    MissionInfo great = Make(player, {kinds[kSmallMissions].event, kinds[kSmallMissions].great}, kSmallMissions);
    great.point = kGreatStars;
    great.missionPoint = kGreatPoints;
    great.propList.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, kDoubleTime));
    daily.missionList.push_back(std::move(great));
    daily.wmTarget.assign(std::begin(kChestTargets), std::end(kChestTargets));
    daily.wmCoin.resize(std::size(kChestCoins));
    return daily;
  }
  static MissionInfo Step(const Player& player, std::int32_t order, std::int32_t depth) {
    const Steps& steps = kWeekSteps[order];
    MissionInfo step = Make(player, {steps.event, steps.targets[depth - 1]}, order);
    step.depth = depth;
    step.coin = player.ScaleCoins(kStepCoins[depth - 1]);
    return step;
  }
  static msg::Sub<WeekMission> NewWeek(const Player& player) {
    WeekMission weekly{.wSt = 0};
    for (std::int32_t order = 0; order < std::ssize(kWeekSteps); ++order) {
      weekly.missionList.push_back(Step(player, order, 1));
      weekly.maxDepths.push_back(kSteps);
    }
    return weekly;
  }

  msg::Sub<Rsp_GetMissionInfo> Load(const Player& player) {
    const auto all = all_.Of(player);
    const std::int64_t before = host_.players.Number(player.userID, kDayNote), day = std::max(Today(), before);
    const bool isNewWeek = WeekOf(day) != WeekOf(before) || !all->wMission;
    const bool hasLegend = all->dMission && all->dMission->legendMData, runs = activities_.Runs(player, CLevel::Legend);
    const bool isNew = day != before || !all->dMission || isNewWeek || hasLegend != runs;
    if (day != before && all->dMission) SendDay(player, *all);
    if (isNewWeek && all->wMission) SendWeek(player, *all);
    if (!runs && hasLegend) SendLegend(player, *all->dMission);
    if (day != before || !all->dMission) {
      const msg::Sub<DailyMission> old = all->dMission;
      all->dMission = NewDay(player, day);
      if (old && !isNewWeek) all->dMission->wmProgress = *old->wmProgress, all->dMission->dSt = *old->dSt;
    }
    if (isNewWeek) all->wMission = NewWeek(player);
    if (!runs) {
      all->dMission->legendMData = nullptr;
    } else if (!all->dMission->legendMData) {
      const auto kinds = KindsOf(player, day);
      // Leaves out missions of the challenge, because spins alone can't finish them.
      const auto kind = std::ranges::find_if(kinds, [&](const Kind& each) {
        return each.event != kChallengeItems && std::ranges::none_of(all->dMission->missionList, [&](const auto& m) {
                 return m->eventID == each.event;
               });
      });
      MissionInfo legend = Make(player, {kind->event, kind->legend}, 4);
      legend.point = kGreatStars;
      legend.missionPoint = kGreatPoints;
      legend.propList.push_back(GoodsLists::Stamps(kRoyal, kStamps));
      all->dMission->legendMData = ActiveLegendMData{.legendMission = std::move(legend), .legendLock = 1};
    }
    if (day != before) host_.players.SaveValue(player.userID, kDayNote, std::to_string(day));
    if (FollowBets(host_.players.Grown(player), *all) || isNew) all_.Keep(player, *all);
    all->userPassInfo = pass_.Of(player);
    return all;
  }

  // Sends all missions. The game only shows the rewards in `propList`, so the coins are added to that list.
  static void Tell(GatewayClient& client, const Rsp_GetMissionInfo& all) {
    const auto told = msg::Clone(all);
    const auto list = [](const msg::Sub<MissionInfo>& mission) {
      mission->propList.insert(mission->propList.begin(), GoodsLists::Coins(*mission->coin));
    };
    std::ranges::for_each(told->dMission->missionList, list);
    std::ranges::for_each(told->wMission->missionList, list);
    if (const auto& legend = told->dMission->legendMData) list(legend->legendMission);
    client.Send(Lobby(GET_MISSION_INFO), *told);
  }

  // Raises the coins of all uncollected missions if the player now bets more. Returns true if any mission has changed.
  static bool FollowBets(const Player& player, Rsp_GetMissionInfo& all) {
    bool isMore = false;
    const auto raise = [&](auto&& coins, std::int64_t beginners, std::int64_t times = 1) {
      isMore |= Raise(coins, times * std::max(player.ScaleCoins(beginners), player.MinimumEarned()));
    };
    DailyMission& daily = *all.dMission;
    for (const auto& mission : daily.missionList)
      if (mission->status != kCollected)
        raise(mission->coin, mission->order < kSmallMissions ? kCoins : kGreatCoins, daily.doulbeSt == 1 ? 2 : 1);
    for (std::size_t chest = 0; chest < daily.wmCoin.size(); ++chest)
      if (!HasBit(daily.dSt, int(chest))) raise(daily.wmCoin[chest], kChestCoins[chest]);
    if (const auto& legend = daily.legendMData) raise(legend->legendMission->coin, kLegendCoins);
    for (const auto& mission : all.wMission->missionList)
      if (mission->status != kCollected) raise(mission->coin, kStepCoins[mission->depth - 1]);
    return isMore;
  }

  // --- The end of a day or a week: unclaimed rewards are sent by mail, and unclaimed stars are added to the pass ---

  void SendDay(const Player& player, Rsp_GetMissionInfo& all) {
    RewardInfo left;
    for (std::int32_t order = 0; order < std::ssize(all.dMission->missionList); ++order)
      if (Rsp_CollectMissionAward got; CollectDaily(player, *all.dMission, order, got)) AddTo(left, got);
    Mailbox(host_).SendLeft(player, "Daily missions", left);
    SendLegend(player, *all.dMission);
  }
  void SendLegend(const Player& player, DailyMission& daily) {
    RewardInfo left;
    if (Rsp_CollectMissionAward got; TakeLegend(player, daily, got)) AddTo(left, got);
    Mailbox(host_).SendLeft(player, "Legendary mission", left);
  }
  void SendWeek(const Player& player, Rsp_GetMissionInfo& all) {
    constexpr std::int32_t kEach = -1;
    RewardInfo left;
    if (Rsp_CollectMissionAward got; CollectWeekly(player, *all.wMission, kEach, got)) AddTo(left, got);
    if (Rsp_CollectMissionAward got; OpenWeekChest(player, *all.wMission, got)) AddTo(left, got);
    for (std::int32_t chest = 0; all.dMission && chest < std::ssize(all.dMission->wmTarget); ++chest)
      if (Rsp_CollectMissionAward got; OpenChest(*all.dMission, chest, got)) AddTo(left, got);
    Mailbox(host_).SendLeft(player, "Weekly missions", left);
  }
  static void AddTo(RewardInfo& all, const Rsp_CollectMissionAward& got) {
    all.coin += got.coin, all.gold += got.gold;
    if (got.rewardInfo)
      for (const auto& goods : GoodsLists::Of(*got.rewardInfo)) ::AddTo(all, *goods);
  }

  // --- Progress ---

  void CountSpin(GatewayClient&, Player& player, const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
    Count(player, MissionCounts::Of(machine, spin));
  }

  void Count(const Player& player, const std::map<int, std::int64_t>& did) {
    const auto all = Load(player);
    Update_UserMissionInfo news;
    const auto goOn = [&](const msg::Sub<MissionInfo>& mission, Page page) {
      const auto step = did.find(mission->eventID);
      if (mission->status == kRunning && step != did.end() && step->second > 0) Add(*mission, page, step->second, news);
    };
    const auto& great = all->dMission->missionList.back();
    for (const auto& mission : all->dMission->missionList)
      if (mission.get() != great.get() || all->dMission->bigUnlock == 1) goOn(mission, kDaily);
    for (const auto& mission : all->wMission->missionList) goOn(mission, kWeekly);
    if (const auto& legend = all->dMission->legendMData) goOn(legend->legendMission, kLegend);
    // The great mission counts progress while it is locked, but can't be completed yet.
    const auto ofGreat = did.find(great->eventID);
    const bool isCovered = all->dMission->bigUnlock != 1 && ofGreat != did.end() && ofGreat->second > 0;
    if (isCovered) {
      Update_UserMissionInfo notSent;
      Add(*great, kDaily, ofGreat->second, notSent);
      great->status = kRunning;
    }
    if (isCovered || !news.speed.empty()) all_.Keep(player, *all);
    if (news.speed.empty()) return;
    if (GatewayClient* const client = host_.goods.ClientOf(player)) client->Send(Lobby(MISSION_UPDATE), news);
  }
  // --- Rewards ---

  void Collect(GatewayClient& client, Player& player, const Req_CollectMissionAward& request) {
    const std::int32_t type = request.type, order = request.order;
    const auto all = Load(player);
    Rsp_CollectMissionAward answer{.type = type, .coin = 0};
    bool isThere = false;
    if (type == kMission) isThere = CollectDaily(player, *all->dMission, order, answer);
    if (type == kWeekMission) isThere = CollectWeekly(player, *all->wMission, order, answer);
    if (type == kChest) isThere = OpenChest(*all->dMission, order, answer);
    if (type == kWeekChest) isThere = OpenWeekChest(player, *all->wMission, answer);
    Answered& last = answered_[player.userID];
    if (isThere) {
      all_.Keep(player, *all);
      Give(client, player, answer);
      last = {COLLECT_MISSION_AWARD, type, order, StripUnused(answer)};
    }
    AnswerOrRefuse(client, last, COLLECT_MISSION_AWARD, type, order);
  }

  // The last reply that had a reward. It is sent again if the game repeats the request after a disconnect.
  struct Answered {
    std::int32_t command = 0, type = 0, order = 0;
    std::string answer;
  };
  static void AnswerOrRefuse(GatewayClient& client, const Answered& last, std::int32_t command, std::int32_t type,
                             std::int32_t order) {
    if (last.command == command && last.type == type && last.order == order)
      client.Send(Lobby(command), last.answer);
    else
      Refuse(client, command);
  }

  // Adds all rewards of a reply to the player's account. Called before the reply is sent.
  void Give(GatewayClient& client, Player& player, Rsp_CollectMissionAward& answer) {
    if (answer.coin > 0) host_.players.Pay(client, answer.coin, Players::BalanceReason::ShownLater);
    RewardInfo more{.gold = *answer.gold};
    if (answer.rewardInfo) {
      host_.goods.Give(player, *answer.rewardInfo);
    } else if (answer.gold > 0) {
      host_.goods.Give(player, more);
    }
  }

  bool CollectDaily(const Player& player, DailyMission& daily, std::int32_t order, Rsp_CollectMissionAward& answer) {
    if (order < 0 || std::size_t(order) >= daily.missionList.size()) return false;
    MissionInfo& mission = *daily.missionList[std::size_t(order)];
    if (mission.status != kDone) return false;
    mission.status = kCollected;
    daily.wmProgress += mission.missionPoint;
    const bool isGreat = std::size_t(order) + 1 == daily.missionList.size();
    const auto isCollected = [](const auto& each) { return each->status == kCollected; };
    if (daily.bigUnlock != 1 && std::all_of(daily.missionList.begin(), daily.missionList.end() - 1, isCollected)) {
      daily.bigUnlock = 1;
      MissionInfo& great = *daily.missionList.back();
      if (great.status == kRunning && great.progress == great.target) great.status = kDone;
    }
    answer.coin = *mission.coin;
    answer.missionPoint = *mission.missionPoint;
    answer.bigUnlock = *daily.bigUnlock;
    answer.collectMList.push_back(msg::Clone(mission));
    if (isGreat) {
      answer.rewardInfo = RewardInfo{.coin = 0};
      for (const auto& goods : mission.propList) ::AddTo(*answer.rewardInfo, *goods);
      for (const auto& hear : host_.players.onMissionOfTheDay)
        hear(player, host_.players.Number(player.userID, kDayNote));
    }
    pass_.AddStars(player, mission.point);
    holiday_.FinishMission(player, order);
    return true;
  }

  static bool OpenChest(DailyMission& daily, std::int32_t order, Rsp_CollectMissionAward& answer) {
    if (order < 0 || std::size_t(order) >= daily.wmTarget.size() || HasBit(daily.dSt, order) ||
        daily.wmProgress < daily.wmTarget[std::size_t(order)])
      return false;
    daily.dSt = daily.dSt | 1 << order;
    answer.coin = daily.wmCoin[std::size_t(order)];
    if (kChestDiamonds[order] > 0) answer.rewardInfo = RewardInfo{.gold = kChestDiamonds[order]};
    if (std::size_t(order) + 1 == daily.wmTarget.size()) ::AddTo(*answer.rewardInfo, GoodsLists::MysticStamp());
    return true;
  }

  // Collects the reward of mission `order`, or of all finished missions if `order` is -1. Each mission has three
  // targets, one after the other, and a reward for each target.
  bool CollectWeekly(const Player& player, WeekMission& weekly, std::int32_t order, Rsp_CollectMissionAward& answer) {
    std::int32_t stars = 0;
    for (const auto& mission : weekly.missionList) {
      if (mission->status != kDone || (order >= 0 && mission->order != order)) continue;
      stars += mission->point;
      answer.coin += mission->coin;
      if (mission->depth < kSteps)
        *mission = Step(player, mission->order, mission->depth + 1);
      else
        mission->status = kCollected;
      answer.collectMList.push_back(msg::Clone(*mission));
    }
    if (stars == 0) return false;
    answer.light = stars;
    pass_.AddStars(player, stars);
    return true;
  }
  static bool OpenWeekChest(const Player& player, WeekMission& weekly, Rsp_CollectMissionAward& answer) {
    if (weekly.wSt != 0 ||
        !std::ranges::all_of(weekly.missionList, [](const auto& each) { return each->status == kCollected; }))
      return false;
    weekly.wSt = 1;
    answer.coin = player.ScaleCoins(kWeekCoins);
    answer.gold = kWeekDiamonds;
    return true;
  }

  bool TakeLegend(const Player& player, DailyMission& daily, Rsp_CollectMissionAward& answer) {
    if (!daily.legendMData || daily.legendMData->legendMission->status != kDone) return false;
    MissionInfo& mission = *daily.legendMData->legendMission;
    mission.status = kCollected;
    daily.wmProgress += mission.missionPoint;
    pass_.AddStars(player, mission.point);
    holiday_.FinishMission(player, mission.order);
    answer.missionPoint = *mission.missionPoint;
    answer.rewardInfo = RewardInfo{.coin = *mission.coin};
    for (const auto& goods : mission.propList) ::AddTo(*answer.rewardInfo, *goods);
    return true;
  }
  void CollectLegend(GatewayClient& client, Player& player) {
    const auto all = Load(player);
    Answered& last = answered_[player.userID];
    if (Rsp_CollectMissionAward award; TakeLegend(player, *all->dMission, award)) {
      all_.Keep(player, *all);
      Give(client, player, award);
      last = {COLLECT_ACTIVE_REWARD, int(CLevel::Legend), 0,
              msg::Serialize(Rsp_CollectActiveAward{
                  .type = int(CLevel::Legend), .rewards = RewardInfo{}, .data = StripUnused(award)})};
    }
    AnswerOrRefuse(client, last, COLLECT_ACTIVE_REWARD, int(CLevel::Legend), 0);
  }

  // --- Selling the pass and its levels ---

  // number of the pass's usual price list; list 1 has lower prices, for the last week of a season
  static constexpr std::int32_t kGear = 2;
  bool IsLastWeek() const { return pass_.SeasonEnd() - host_.gateway.nowMillis() / 1000 <= kWeekSeconds; }
  void SellPass() {
    constexpr auto kScene = std::int32_t(ItemSceneID::ShopPass);
    constexpr std::int32_t kFirstItem = 2201, kPassOnly = 2, kPassWithLevels = 3, kLevels = 10;
    constexpr std::int64_t kCoinsForADollar = 400'000;
    std::int32_t item = kFirstItem;
    for (const std::int32_t kind : {kPassOnly, kPassWithLevels})
      for (const double price : {4.99, 9.99, 19.99}) {
        const double asked = kind == kPassOnly ? price : 2 * price + 0.01;
        ProductInfo product{.itemID = item++, .showType = kind, .scene = kScene, .price = asked};
        product.goods = {GoodsLists::SoldCoins(kCoinsForADollar * std::llround(asked)),
                         GoodsLists::VipPointsFor(asked)};
        host_.store.Sell(
            std::move(product),
            [this, kind](Purchase& purchase) {
              if (pass_.IsOwned(purchase.player)) return host_.store.GiveCoins(purchase);
              pass_.Open(purchase);
              if (kind == kPassWithLevels) pass_.AddLevels(purchase.player, kLevels);
            },
            [this](const Player& player) { return pass_.IsOwned(player); });
      }
  }
  void SellLevels(GatewayClient& client, Player& player, const Req_GoldExchangePass& request) {
    const std::int32_t levels = request.lv;
    const std::int32_t price = MissionPass::PriceOf(pass_.Of(player)->lv, levels);
    if (price == 0 || player.diamonds < price) return Refuse(client, GOLD_EXCHANGE_PASS);
    player.diamonds -= price;
    host_.players.Keep(player);
    host_.players.TellAll(client);
    pass_.AddLevels(player, levels);
    client.Send(Lobby(GOLD_EXCHANGE_PASS), Rsp_GoldExchangePass{.userPassInfo = pass_.Of(player), .goldCost = price});
  }

  // --- Wishes: test events that change the player's missions ---

  void Finish(GatewayClient& client, const Player& player, int count) {
    const auto all = Load(player);
    Missions& daily = all->dMission->missionList;
    for (int i = 0; i < std::min(count, int(daily.size())); ++i)
      if (daily[std::size_t(i)]->status == kRunning)
        daily[std::size_t(i)]->status = kDone, daily[std::size_t(i)]->progress = daily[std::size_t(i)]->target;
    if (count >= int(daily.size())) all->dMission->bigUnlock = 1;
    if (count > int(daily.size()) && all->dMission->legendMData) {
      MissionInfo& legend = *all->dMission->legendMData->legendMission;
      legend.status = kDone, legend.progress = legend.target;
    }
    all_.Keep(player, *all);
    Tell(client, *all);
  }
  void FinishWeek(GatewayClient& client, const Player& player, int steps) {
    const auto all = Load(player);
    for (const auto& mission : all->wMission->missionList) {
      if (mission->status == kCollected) continue;
      *mission = Step(player, mission->order, std::max(*mission->depth, std::min(steps, kSteps)));
      mission->status = kDone, mission->progress = mission->target;
    }
    all_.Keep(player, *all);
    Tell(client, *all);
  }

  MissionPass pass_;
  const PlayerRecord<Rsp_GetMissionInfo> all_{host_.players, "missions"};
  const Holidays holiday_;
  std::map<std::int64_t, Answered> answered_;  // for each player ID: the last reply with a reward
};

}  // namespace

// Defined in fund.cpp.
void AddFund(const FeatureHost& host);

namespace Missions {
void Add(const FeatureHost& host) {
  host.gateway.Add<MissionBoard>(host);
  AddFund(host);
}
}  // namespace Missions
