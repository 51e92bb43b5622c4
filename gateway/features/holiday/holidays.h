#pragma once
// The holiday: an event with a pass, a ranking, two sales, marbles that are played, and a shop that takes gold ones.
// It runs for all at the same time, unless a wish gives one his own dates. How he stands is one message, and whoever
// changes it says so:
//
//   const auto his = holiday_.Of(player);
//   his->cumGoldMarble += won;
//   holiday_.Keep(player, *his);
//
// Marbles are things that he owns: host.goods.Add(player, Holidays::kSilverMarble, 3).

#include "gateway/features/pass.h"

namespace PlatEvent {
struct HolidayCfg;
struct MarbleSpinResult;
struct UserHolidayData;
}  // namespace PlatEvent

class Holidays {
 public:
  enum Thing : std::int32_t { kPassPoint = 100'020, kSilverMarble = 100'021, kGoldMarble = 100'022 };
  enum Module : std::int32_t { kPass = 1, kRanking, kPiggySale, kStoreSale, kExchange, kMarbles };
  static constexpr std::int32_t kPassType = 10;

  // Unix milliseconds.
  struct Dates {
    std::int64_t start = 0, end = 0;
    bool Has(std::int64_t time) const { return time >= start && time < end; }
  };

  explicit Holidays(const FeatureHost& host);

  // --- When ---
  Dates DatesOf(const Player& player) const;
  static Dates DatesOf(const Dates& holiday, Module module);
  bool Runs(const Player& player) const { return DatesOf(player).Has(Now()); }
  bool Runs(const Player& player, Module module) const { return DatesOf(DatesOf(player), module).Has(Now()); }
  void SetDates(const Player& player, const Dates& dates) const;
  void BeginWhenDue(const Player& player) const;    // as EventDays says
  void Begin(const Player& player, int day) const;  // it is at that day, and all that belongs to it is new

  // --- How he stands ---
  msg::Sub<PlatEvent::UserHolidayData> Of(const Player& player) const;
  void Keep(const Player& player, const PlatEvent::UserHolidayData& his) const;
  void AddPassPoints(const Player& player, std::int32_t points) const;
  void FinishMission(const Player& player, std::int32_t place) const;  // those of the day bring some
  // All that he has won and not collected, and coins for marbles that he can play no more.
  PlatEvent::RewardInfo TakeLeft(const Player& player) const;
  Pass pass;

  // --- What it is like ---
  struct Exchange {
    std::int32_t price, limit;  // in gold marbles; -1: as often as he likes
    PlatEvent::GoodsCfg (*goods)();
  };
  static const std::vector<Exchange> kExchanges;
  struct Milestone {
    std::int32_t goldMarbles;  // won in all
    PlatEvent::GoodsCfg (*goods)();
  };
  static const std::vector<Milestone> kMilestones;
  // Coins are worth as many spins to each player.
  PlatEvent::GoodsCfg For(const Player& player, PlatEvent::GoodsCfg goods) const;
  static constexpr std::int32_t kTimes[] = {2, 3, 5, 10};  // by which a marble's win may be multiplied
  // What a marble that was shot has won.
  static std::int32_t WonBy(const PlatEvent::MarbleSpinResult& shot);

  PlatEvent::HolidayCfg Config(const Player& player) const;

 private:
  void Begin(const Player& player, const Dates& dates) const;
  std::int64_t Now() const { return host_.gateway.nowMillis(); }
  const FeatureHost host_;
};
