// The gateway may draw a spin again, depending on the player's luck. Players must not earn more by changing their bets.

#include "gateway/play/luck.h"

#include <gtest/gtest.h>

#include "tools/habits.h"

namespace {

class EachHabit : public testing::TestWithParam<Habit> {};

TEST_P(EachHabit, PaysBackTheSameAsOthers) {
  // some players choose their bets by how full a meter is; machine 10002 has such a meter
  const std::string number = GetParam().looksAhead ? "10002" : "10000";
  const auto machine = SlotMachine::Load("gateway/machines/theme" + number + "/rules.json");
  const HabitOdds odds = OddsOf(*machine, GetParam(), 30'000);
  EXPECT_TRUE(odds.IsWanted(GetParam(), 2)) << odds.PaysBack();
}

INSTANTIATE_TEST_SUITE_P(, EachHabit, testing::ValuesIn(kHabits), [](const auto& test) {
  std::string name = test.param.name;
  std::erase(name, ' ');
  return name;
});

// A player who has won 700 bets more than expected is far ahead, and wins less from then on. A higher bet must not
// change this.
TEST(Lucks, FollowAChangeOfTheBet) {
  Lucks lucks = Lucks::From("-900 0 3 20 5 1 900000\n", 900'000);
  const std::pair<std::int64_t, double> kAhead[] = {
      {900'000, 900}, {300'000, 900}, {1'200'000, 700}, {3'000'000, 700}, {900'000, 900}};
  for (const auto& [bet, bets] : kAhead) {
    EXPECT_DOUBLE_EQ(-lucks.With(bet).lost, bets) << bet;
    EXPECT_EQ(lucks.With(bet).waited[1], 20) << bet;
    lucks = Lucks::From(lucks.Kept(), 900'000);
  }
}

// Older versions saved only one number: the coins that the player had won or lost with all bets together.
TEST(Lucks, StayAsTheyWereInAnOlderVersion) {
  for (const auto& [kept, lost] : {std::pair{"-9000000 0 1 5 3 0", -10}, {"9000000 0 1 5 3 0", 10}}) {
    Lucks lucks = Lucks::From(kept, 900'000);
    for (const std::int64_t bet : {900'000, 300'000}) EXPECT_DOUBLE_EQ(lucks.With(bet).lost, lost) << bet;
  }
}

}  // namespace
