// The gateway draws some spins again, as a player's luck wants it. Whatever he does with his bets, that pays him no
// more than others, and it takes nothing away that a machine has to give.

#include "gateway/play/luck.h"

#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

using namespace Slot2;

namespace {

constexpr std::int64_t kLow = 10'000, kHigh = 900'000;

struct Visit {
  explicit Visit(const char* name)
      : machine(SlotMachine::Load("gateway/machines/theme" + std::string(name) + "/rules.json")) {
    round.machine = machine.get();
    round.jackpotResets.resize(machine->jackpots.size());
    round.Begin(chance);
  }
  void Spin(std::int64_t bet) { round.Spin(bet, {}, 1, chance); }
  // In between, the gateway may be started anew.
  std::int64_t EndTurn(bool restarts = false) {
    while (round.Pending() != FEATURE_MAIN_GAME) {
      if (restarts)
        round = {.machine = machine.get(),
                 .last = std::move(round.last),
                 .jackpotResets = round.jackpotResets,
                 .lucks = Lucks::From(round.lucks.Kept())};
      if (round.HasFreeSpin())
        round.FreeSpin({}, 1, chance);
      else
        round.Collect();
    }
    return round.last->themeInfo->ngWin;
  }

  std::unique_ptr<SlotMachine> machine;
  Chance chance{1};
  Round round;
};

struct Turn {
  std::int64_t bet = kHigh, won = 0;
  int plain = 0, later = 1000;  // turns since a feature, and since a large win
};
struct Habit {
  const char* name;
  std::int64_t (*bet)(const Turn& last);
  bool restarts = false;
};
class EachHabit : public testing::TestWithParam<Habit> {};

TEST_P(EachHabit, IsPaidBackAsOthers) {
  constexpr int kSpins = 40'000;
  constexpr double kLeast = 0.85, kMost = 1.1;
  Visit visit("10000");
  Turn turn;
  double staked = 0, won = 0;
  for (int i = 0; i < kSpins; ++i) {
    turn.bet = GetParam().bet(turn);
    visit.Spin(turn.bet);
    turn.plain = visit.round.Pending() == FEATURE_MAIN_GAME ? turn.plain + 1 : 0;
    turn.won = visit.EndTurn(GetParam().restarts);
    turn.later = turn.won >= 30 * kHigh ? 0 : turn.later + 1;
    staked += double(turn.bet), won += double(turn.won);
  }
  EXPECT_GT(won / staked, kLeast);
  EXPECT_LT(won / staked, kMost);
}

INSTANTIATE_TEST_SUITE_P(
    , EachHabit,
    testing::Values(Habit{"LowAfterAGoodWin", [](const Turn& last) { return last.won >= 5 * kHigh ? kLow : kHigh; }},
                    Habit{"LowUntilAFeatureIsDue", [](const Turn& last) { return last.plain < 50 ? kLow : kHigh; }},
                    Habit{"LowForLongAfterALargeWin", [](const Turn& last) { return last.later < 150 ? kLow : kHigh; }},
                    Habit{"LeavesWithinFeatures", [](const Turn&) { return kHigh; }, true}),
    [](const auto& test) { return std::string(test.param.name); });

// With another bet he stays as many bets ahead, and at most as many coins.
TEST(Lucks, FollowWhoChangesHisBet) {
  Lucks lucks = Lucks::From("-90000000 0 3 20 5 1");  // as older versions kept it
  const std::pair<std::int64_t, double> kAhead[] = {{900'000, 100}, {300'000, 100}, {1'800'000, 50}, {900'000, 100}};
  for (const auto& [bet, bets] : kAhead) {
    EXPECT_DOUBLE_EQ(-lucks.With(bet).lost, bets) << bet;
    EXPECT_EQ(lucks.With(bet).plainSpins, 20) << bet;
    lucks = Lucks::From(lucks.Kept());
  }
}

}  // namespace
