#pragma once
// The holiday: an event with a pass, a ranking, two sales, marbles that are played, and a shop that takes gold ones.
// Each player has his own dates. How he stands is one message, and whoever changes it says so:
//
//   const auto his = holiday_.Of(player);
//   his->cumGoldMarble += won;
//   holiday_.Keep(player, *his);      // the answer tells him
//   holiday_.Change(player, his);     // he is told at once
//
// Marbles are things that he owns: host.goods.Add(player, Holidays::kSilverMarble, 3).

#include <algorithm>
#include <sstream>

#include "gateway/features/calendar.h"
#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/command_ids.h"
#include "rules/endless_pass.h"

class Holidays {
 public:
  enum Thing : std::int32_t { kPassPoint = 100'020, kSilverMarble = 100'021, kGoldMarble = 100'022 };
  enum Module : std::int32_t { kPass = 1, kRanking, kPiggySale, kStoreSale, kExchange, kMarbles };
  enum Track : std::int32_t { kFree, kGoldTrack, kDiamondTrack, kTracks };
  static constexpr std::int32_t kUnlockLevel = 10, kPassType = 10, kLevels = 30, kPointsPerLevel = 40;
  static constexpr EndlessPass kEndless{.last = kLevels * kPointsPerLevel, .step = 60};

  // Unix milliseconds.
  struct Dates {
    std::int64_t start = 0, end = 0;
    bool Has(std::int64_t time) const { return time >= start && time < end; }
  };

  explicit Holidays(const FeatureHost& host) : host_(host) {}

  // --- When ---

  Dates DatesOf(const Player& player) const {
    Dates dates;
    std::istringstream(host_.players.Note(player.userID, kDates)) >> dates.start >> dates.end;
    return dates;
  }
  bool Runs(const Player& player) const { return DatesOf(player).Has(Now()); }
  bool Runs(const Player& player, Module module) const { return DatesOf(DatesOf(player), module).Has(Now()); }
  static Dates DatesOf(const Dates& holiday, Module module) {
    const auto day = [&](int number) { return std::min(holiday.end, holiday.start + (number - 1) * kDay); };
    if (module == kPiggySale) return {day(2), day(5)};
    if (module == kStoreSale) return {day(4), day(7)};
    return holiday;
  }
  // Some time after each holiday the next one begins.
  void BeginWhenDue(const Player& player) const {
    if (Calendar::hasHolidays && player.level >= kUnlockLevel && Now() >= DatesOf(player).end + kPause)
      Begin(player, 1);
  }
  // It is at that day. What belongs to the one before is lost.
  void Begin(const Player& player, int day) const {
    constexpr std::int64_t kHour = 3'600'000;
    const std::int64_t start = Now() / kHour * kHour - (day - 1) * kDay;
    SetDates(player, {start, start + kLength});
    host_.players.SetNote(player.userID, kNote, "");
    for (const Thing thing : {kSilverMarble, kGoldMarble})
      if (const int left = host_.goods.Count(player, thing); left > 0) host_.goods.Add(player, thing, -left);
  }
  void SetDates(const Player& player, const Dates& dates) const {
    host_.players.SetNote(player.userID, kDates, std::to_string(dates.start) + ' ' + std::to_string(dates.end));
  }

  // --- How he stands ---

  msg::Sub<PlatEvent::UserHolidayData> Of(const Player& player) const {
    auto his = msg::Parse<PlatEvent::UserHolidayData>(host_.players.Note(player.userID, kNote));
    if (his && his->passInfo) return his;
    PlatEvent::UserPassInfo pass{.lv = 0, .exp = 0, .plusFlag = 0};
    for (std::int32_t track = kFree; track < kTracks; ++track) {
      PlatEvent::PassColStatus status{.passType = track, .upStatus = 0};
      status.colStatus.push_back(0);
      pass.allColStatus.push_back(std::move(status));
    }
    his = PlatEvent::UserHolidayData{
        .freeCollectTime = 0, .passInfo = std::move(pass), .cumGoldMarble = 0, .goldStatus = 0, .marblePackGear = 1};
    for (const Exchange& exchange : kExchanges) his->ownLimitNum.push_back(exchange.limit);
    return his;
  }
  void Keep(const Player& player, const PlatEvent::UserHolidayData& his) const {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(his));
  }
  void Change(const Player& player, const msg::Sub<PlatEvent::UserHolidayData>& his) const {
    Keep(player, *his);
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::HOLIDAY_USER_DATA_CHANGE},
                   PlatEvent::Rsp_HolidayDataChange{.userHolidayData = his});
  }
  void ChangePass(const Player& player, const msg::Sub<PlatEvent::UserHolidayData>& his) const {
    Keep(player, *his);
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send({vexosdk::CMD_ID_PRIVATE, PlatEvent::NOTIFY_USER_PASS_INFO},
                   PlatEvent::Rsp_NotifyUserPassInfo{.type = kPassType, .userPassInfo = his->passInfo});
  }
  void AddPassPoints(const Player& player, std::int32_t points) const {
    if (!Runs(player, kPass) || points < 1) return;
    const auto his = Of(player);
    PlatEvent::UserPassInfo& pass = *his->passInfo;
    pass.exp += points;
    pass.lv = std::min(kLevels, pass.exp / kPointsPerLevel);
    ChangePass(player, his);
  }
  // The day's missions bring some, by their places.
  void FinishMission(const Player& player, std::int32_t place) const {
    if (place >= 0 && place < std::ssize(kMissionPoints)) AddPassPoints(player, kMissionPoints[place]);
  }

  // --- What it is like ---

  struct Exchange {
    std::int32_t price, limit;  // in gold marbles; -1: as often as he likes
    PlatEvent::GoodsCfg (*goods)();
  };
  static constexpr Exchange kExchanges[] = {
      {10, -1, [] { return GoodsLists::Coins(200'000); }},
      {30, 20, [] { return GoodsLists::Coins(750'000); }},
      {40, 10, [] { return GoodsLists::Diamonds(20); }},
      {60, 5, [] { return GoodsLists::Timed(GoodsLists::kDoubleExp, std::chrono::minutes(30)); }},
      {60, 5, [] { return GoodsLists::Timed(GoodsLists::kDoubleCoin, std::chrono::minutes(30)); }},
      {80, 1, [] { return GoodsLists::Stamps(0, 3); }},
      {150, 1, [] { return GoodsLists::Stamps(1, 3); }},
      {200, 3, [] { return GoodsLists::Diamonds(120); }},
      {500, 1, [] { return GoodsLists::Coins(20'000'000); }},
  };
  static constexpr std::int32_t kTimes[] = {2, 3, 5, 10};  // by which a marble's win may be multiplied
  struct Milestone {
    std::int32_t goldMarbles;  // won in all
    PlatEvent::GoodsCfg (*goods)();
  };
  static constexpr Milestone kMilestones[] = {
      {20, [] { return GoodsLists::Coins(500'000); }},     {60, [] { return GoodsLists::Diamonds(30); }},
      {150, [] { return GoodsLists::Coins(2'000'000); }},  {300, [] { return GoodsLists::Stamps(1, 3); }},
      {600, [] { return GoodsLists::Coins(10'000'000); }},
  };

  static std::vector<msg::Sub<PlatEvent::GoodsCfg>> PassGoods(std::int32_t level, std::int32_t track) {
    constexpr std::int64_t kCoins[kTracks] = {50'000, 200'000, 400'000};
    std::vector<msg::Sub<PlatEvent::GoodsCfg>> goods;
    if (level < 1 || (level > kLevels && track == kFree)) return goods;
    if (level % 5 == 0 && track == kDiamondTrack)
      goods.push_back(GoodsLists::Diamonds(4 * level));
    else if (level % 5 == 0 || (track == kGoldTrack && level % 3 == 0))
      goods.push_back(GoodsLists::Thing(kSilverMarble, 2 + 3 * track));
    else
      goods.push_back(GoodsLists::Coins(kCoins[track] * level));
    return goods;
  }

  PlatEvent::HolidayCfg Config(const Player& player) const {
    const Dates dates = DatesOf(player);
    PlatEvent::HolidayCfg config{
        .season = 1, .startTime = dates.start, .endTime = dates.end, .lowPrice = 1999, .highPrice = 4999};
    for (std::int32_t module = kPass; module <= kMarbles; ++module) {
      const Dates open = DatesOf(dates, Module(module));
      config.moduleCfg.push_back(
          PlatEvent::HolidayModuleCfg{.moduleID = module, .startTime = open.start, .endTime = open.end});
    }
    for (std::int32_t id = 0; const Exchange& exchange : kExchanges) {
      PlatEvent::StoreExchangeCfg row{.id = ++id, .point = exchange.price, .limitNum = exchange.limit};
      row.cfg.push_back(exchange.goods());
      config.exchangeCfg.push_back(std::move(row));
    }
    for (std::int32_t level = 0; const Milestone& milestone : kMilestones) {
      PlatEvent::GoldMarbleRewardCfg row{.goldLv = ++level, .goldNum = milestone.goldMarbles};
      row.reward.push_back(milestone.goods());
      config.goldMarbleReward.push_back(std::move(row));
    }
    config.marbleMulti.assign(std::begin(kTimes), std::end(kTimes));
    config.missionPassExp.assign(std::begin(kMissionPoints), std::end(kMissionPoints));
    config.passInfo = Pass(dates);
    return config;
  }

 private:
  static constexpr std::int64_t kDay = 86'400'000, kLength = 14 * kDay, kPause = kDay;
  static constexpr std::int32_t kMissionPoints[] = {20, 20, 20, 60, 80};
  static constexpr const char *kDates = "holiday dates", *kNote = "holiday";  // start and end; a UserHolidayData

  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  static PlatEvent::PassLevelCfg PassLevel(std::int32_t level) {
    PlatEvent::PassLevelCfg row{.lv = level, .exp = level * kPointsPerLevel, .value = 1, .bigOrSmall = level % 5 == 0};
    for (std::int32_t track = kFree; track < kTracks; ++track)
      row.allRewardCfg.push_back(PlatEvent::PassRewardCfg{.passType = track, .goodsCfg = PassGoods(level, track)});
    return row;
  }
  static PlatEvent::PassInfo Pass(const Dates& dates) {
    PlatEvent::PassInfo pass{
        .cfg = PlatEvent::PassCfg{.type = kPassType,
                                  .startTime = std::int32_t(dates.start / 1000),
                                  .endTime = std::int32_t(dates.end / 1000)},
        .endlessCfg = PlatEvent::PassEndlessCfg{.levelCfgs = PassLevel(kLevels + 1), .needExp = kEndless.step}};
    for (std::int32_t level = 0; level <= kLevels; ++level) pass.levelCfgs.push_back(PassLevel(level));
    return pass;
  }

  const FeatureHost host_;
};
