#include "tools/habits.h"

#include <cmath>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

using Past = Habit::Past;

// The machines' rules name five bets, of which the second one is three times the first.
const std::vector<Habit> kHabits = {
    {.name = "plays the same bet", .place = [](const Past&) { return 4; }},
    {.name = "plays low after a good win", .place = [](const Past& past) { return past.won >= 5 ? 0 : 4; }},
    {.name = "plays low until a feature is due", .place = [](const Past& past) { return past.plain < 50 ? 0 : 4; }},
    {.name = "plays lower after an evening",
     .place = [](const Past& past) { return past.turns < 1500 ? 1 : 0; },
     .from = 1500,
     .until = 2500},
    {.name = "leaves within features", .place = [](const Past&) { return 4; }, .leaves = true},
    // An evening's first spins may be kind.
    {.name = "climbs after an evening",
     .place = [](const Past& past) { return past.turns < 1500 ? 0 : 1 + (past.turns - 1500) / 100; },
     .from = 1500,
     .until = 1900,
     .mostBack = 120},
};

double HabitOdds::PaysBack() const { return 100 * won / staked; }
double HabitOdds::Error() const { return 100 * std::sqrt(squares) / staked; }
bool HabitOdds::IsWanted(const Habit& habit, double errors) const {
  const double chance = errors * Error();
  return PaysBack() > Habit::kLeastBack - chance && PaysBack() < habit.mostBack + chance;
}

HabitOdds OddsOf(const SlotMachine& machine, const Habit& habit, int spins) {
  constexpr std::int64_t kMillisOfSpin = 4000;
  std::int64_t now = 1'700'000'000'000;
  Chance chance{1};
  Round round{.machine = &machine};
  round.Begin(chance);
  HabitOdds odds;
  Past past;
  for (int counted = 0; counted < spins; ++past.turns) {
    if (past.turns == habit.until) past = {}, round.lucks = {};
    const std::int64_t bet = machine.bets[std::size_t(habit.place(past))];
    round.Spin(bet, {}, now += kMillisOfSpin, chance);
    past.plain = round.Pending() == Slot2::FEATURE_MAIN_GAME ? past.plain + 1 : 0;
    while (round.Pending() != Slot2::FEATURE_MAIN_GAME) {
      if (habit.leaves)
        round = {.machine = &machine,
                 .last = std::move(round.last),
                 .jackpotResets = std::move(round.jackpotResets),
                 .lucks = Lucks::From(round.lucks.Kept(), bet)};
      round.GoOn(now += kMillisOfSpin, chance);
    }
    const double won = double(round.last->themeInfo->ngWin), stake = double(bet);
    past.won = won / stake;
    if (past.turns < habit.from) continue;
    ++counted;
    odds.staked += stake, odds.won += won, odds.squares += (won - stake) * (won - stake);
  }
  return odds;
}
