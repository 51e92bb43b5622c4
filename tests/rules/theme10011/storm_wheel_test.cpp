#include "rules/theme10011/storm_wheel.h"

#include <gtest/gtest.h>

namespace StormWheel {
namespace {

TEST(StormWheel_10011, CardsActInTheirOrderAndMayMakeAStopPayTwoFields) {
  struct Case {
    const char* name;
    std::vector<std::pair<int, std::vector<int>>> cards;
    std::vector<int> stops;
    int times;
  };
  const Case kCases[] = {
      {"as it is", {}, {0, 9}, 55},
      {"added to, then doubled", {{4020, {0}}, {2036, {0}}}, {0}, 50},
      {"doubled, then added to", {{2036, {0}}, {4020, {0}}}, {0}, 30},
      {"the first field pays the last one, too", {{2041, {}}}, {0}, 55},
      {"a field that is not there", {{3016, {10, -1, 1}}}, {1}, 26},
  };
  for (const Case& c : kCases) {
    Game game{.stops = c.stops};
    for (const auto& [card, fields] : c.cards) game.cards.push_back(card), game.fields.push_back(fields);
    EXPECT_EQ(game.Times(), c.times) << c.name;
  }
}

TEST(StormWheel_10011, AsManyStopsAsSpinsWereWon) {
  std::mt19937_64 chance(3);
  constexpr int kGames = 500, kMaxSpins = 6;
  double sum = 0;
  for (int i = 0; i < kGames; ++i) {
    const Game game = Draw(chance);
    Wheel wheel;
    for (std::size_t card = 0; card < game.cards.size(); ++card) wheel.Boost(game.cards[card], game.fields[card]);
    int spins = kSpins;
    for (const int stop : game.stops) spins += wheel.SpinsAt(stop);
    EXPECT_EQ(int(game.stops.size()), std::min(spins, kMaxSpins));
    sum += game.Times();
  }
  EXPECT_GT(sum / kGames, 150);
  EXPECT_LT(sum / kGames, 290) << "the table's mean multiplier, on which the machine's odds rest";
}

}  // namespace
}  // namespace StormWheel
