#include "tools/habits.h"

#include <cmath>

#include "gateway/play/machine_session.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

using Past = Habit::Past;

// `place` returns the index of one of the machine's five bets. The bet with index 1 is three times as high as the
// lowest.
const std::vector<Habit> kHabits = {
    {.name = "plays the same bet", .place = [](const Past&) { return 4; }},
    {.name = "plays low after a good win", .place = [](const Past& past) { return past.won >= 5 ? 0 : 4; }},
    {.name = "plays low until a feature is due", .place = [](const Past& past) { return past.plain < 50 ? 0 : 4; }},
    {.name = "plays lower after an evening",
     .place = [](const Past& past) { return past.turns < 1500 ? 1 : 0; },
     .from = 1500,
     .until = 2500},
    {.name = "leaves within features", .place = [](const Past&) { return 4; }, .leaves = true},
    // This habit shows whether the first spins with a new bet pay more than later ones.
    {.name = "climbs after an evening",
     .place = [](const Past& past) { return past.turns < 1500 ? 0 : 1 + (past.turns - 1500) / 100; },
     .from = 1500,
     .until = 1900,
     .maxPayback = 120},
    {.name = "raises the bet before a step",
     .place = [](const Past& past) { return past.isNear ? 4 : 1; },
     .looksAhead = true,
     .maxPayback = 115},
    {.name = "lowers the bet before a step",
     .place = [](const Past& past) { return past.isNear ? 1 : 4; },
     .looksAhead = true},
    {.name = "has tried each bet once",
     .place = [](const Past& past) { return past.turns < 5 ? past.turns : (past.turns - 5) / 1500; },
     .from = 1505,
     .until = 7505,
     .maxPayback = 115},
};

double HabitOdds::PaysBack() const { return 100 * won / staked; }
double HabitOdds::Error() const { return 100 * std::sqrt(squares) / staked; }
bool HabitOdds::IsWanted(const Habit& habit, double errors) const {
  const double chance = errors * Error();
  return PaysBack() > Habit::kMinPayback - chance && PaysBack() < habit.maxPayback + chance;
}

// Returns true if a meter is almost full. To find out, plays six spins several times with different random numbers:
// each time, they have to bring a feature.
static bool IsNear(const MachineSession& session, std::int64_t bet, std::int64_t now, std::uint64_t seed) {
  constexpr int kTries = 3, kSpins = 6;
  Rng rng{seed};
  for (int i = 0; i < kTries; ++i) {
    MachineSession ahead = session;
    ahead.lucks = {};
    for (int spin = 0; spin < kSpins && ahead.Pending() == Slot2::FEATURE_MAIN_GAME; ++spin)
      ahead.Spin(bet, {}, now, rng);
    if (ahead.Pending() == Slot2::FEATURE_MAIN_GAME) return false;
  }
  return true;
}

HabitOdds OddsOf(const SlotMachine& machine, const Habit& habit, int spins) {
  constexpr std::int64_t kMillisOfSpin = 4000;
  constexpr int kTurnsPerLook = 4;
  std::int64_t now = 1'700'000'000'000;
  Rng rng{1};
  MachineSession session{.machine = &machine};
  session.Begin(rng);
  HabitOdds odds;
  Past past;
  for (int counted = 0; counted < spins; ++past.turns) {
    if (past.turns == habit.until) past = {}, session.lucks = {};
    const std::int64_t bet = machine.bets[std::size_t(habit.place(past))];
    session.Spin(bet, {}, now += kMillisOfSpin, rng);
    past.plain = session.Pending() == Slot2::FEATURE_MAIN_GAME ? past.plain + 1 : 0;
    while (session.Pending() != Slot2::FEATURE_MAIN_GAME) {
      if (habit.leaves)
        session = {.machine = &machine,
                   .last = std::move(session.last),
                   .jackpotResets = std::move(session.jackpotResets),
                   .lucks = Lucks::From(session.lucks.Kept(), bet)};
      session.GoOn(now += kMillisOfSpin, rng);
    }
    const double won = double(session.last->themeInfo->ngWin), stake = double(bet);
    past.won = won / stake;
    if (habit.looksAhead && (past.turns % kTurnsPerLook == 0 || past.plain == 0))
      past.isNear = IsNear(session, machine.bets.back(), now, std::uint64_t(past.turns));
    if (past.turns < habit.from) continue;
    ++counted;
    odds.staked += stake, odds.won += won, odds.squares += (won - stake) * (won - stake);
  }
  return odds;
}
