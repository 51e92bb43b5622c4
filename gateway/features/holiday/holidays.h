#pragma once
// The holiday: an event with a pass, a ranking, two sales, a game of marbles, and a shop that takes gold marbles. All
// players have it at the same time, unless an event in next_events.txt sets other dates. The player's progress is one
// message; save it after each change:
//
//   const auto data = holiday_.Of(player);
//   data->cumGoldMarble += won;
//   holiday_.Keep(player, *data);
//
// Marbles are goods of the player: host.goods.Add(player, Holidays::kSilverMarble, 3).

#include "api/goods_ids.h"
#include "gateway/features/pass.h"

namespace PlatEvent {
struct HolidayCfg;
struct MarbleSpinResult;
struct UserHolidayData;
}  // namespace PlatEvent

class Holidays {
 public:
  enum Thing : std::int32_t {
    kPassPoint = Define::C_Common::GoodsID::HalloweenPassExp,
    kSilverMarble = Define::C_Common::GoodsID::HalloweenSliverMarble,
    kGoldMarble = Define::C_Common::GoodsID::HalloweenGoldMarble
  };
  enum Module : std::int32_t { kPass = 1, kRanking, kPiggySale, kStoreSale, kExchange, kMarbles };
  static constexpr std::int32_t kPassType = 10;

  // Start and end, in milliseconds since 1970.
  struct Dates {
    std::int64_t start = 0, end = 0;
    std::int64_t joined = 0;  // the day on which a late player has joined; 0: the holiday's first day
    bool Has(std::int64_t time) const { return time >= start && time < end; }
  };

  explicit Holidays(const FeatureHost& host);

  // --- Dates ---
  Dates DatesOf(const Player& player) const;
  static Dates DatesOf(const Dates& holiday, Module module);
  bool Runs(const Player& player) const { return DatesOf(player).Has(Now()); }
  bool Runs(const Player& player, Module module) const { return DatesOf(DatesOf(player), module).Has(Now()); }
  void SetDates(const Player& player, const Dates& dates) const;
  void BeginWhenDue(const Player& player) const;    // starts the holiday on the dates in event_days.h
  void Begin(const Player& player, int day) const;  // starts a new holiday, as if today was its `day`-th day

  // --- The player's progress ---
  msg::Sub<PlatEvent::UserHolidayData> Of(const Player& player) const;
  void Keep(const Player& player, const PlatEvent::UserHolidayData& data) const;
  void AddPassPoints(const Player& player, std::int32_t points) const;
  void FinishMission(const Player& player, std::int32_t place) const;  // adds the pass points of a daily mission
  // Returns all unclaimed rewards, with coins for unused marbles, and marks them as claimed.
  PlatEvent::RewardInfo TakeUnclaimed(const Player& player) const;
  Pass pass;

  // --- Configuration ---
  struct Exchange {
    std::int32_t price, limit;  // price in gold marbles, and how often a player can buy the goods; -1: no limit
    PlatEvent::GoodsCfg (*goods)();
  };
  static const std::vector<Exchange> kExchanges;
  struct Milestone {
    std::int32_t goldMarbles;  // number of gold marbles that the player must have won
    PlatEvent::GoodsCfg (*goods)();
  };
  static const std::vector<Milestone> kMilestones;
  // Multiplies the coins in `goods` by a factor that grows with the player's bets.
  PlatEvent::GoodsCfg Scaled(const Player& player, PlatEvent::GoodsCfg goods) const;
  static constexpr std::int32_t kMultipliers[] = {2, 3, 5, 10};  // a marble's win can be multiplied by one of these
  // Returns how many gold marbles a shot has won.
  static std::int32_t GoldMarblesOf(const PlatEvent::MarbleSpinResult& shot);

  PlatEvent::HolidayCfg Config(const Player& player) const;

 private:
  void Begin(const Player& player, const Dates& dates) const;
  std::int64_t Now() const { return host_.gateway.nowMillis(); }
  const FeatureHost host_;
};
