#include "rules/theme10016/dice_board.h"

#include <gtest/gtest.h>

namespace DiceBoard {
namespace {

TEST(DiceBoard_10016, EachMoveRaisesTheTeamThatItPays) {
  struct Case {
    const char* name;
    int team, square, card, coin;
    // Which pieces are on the board: the number of the square, and the piece.
    std::vector<std::pair<int, int>> before, after;
    std::vector<Gain> gains;
    bool usesSkill = false;
  };
  const Case kCases[] = {
      {"a new house", Red, 3, NoCard, 0, {}, {{3, 1}}, {{Red, 3, 20}}},
      {"two floors at once pay the upper one", Red, 3, NoCard, 0, {}, {{3, 2}}, {{Red, 3, 50}}, true},
      {"blue takes a red house", Blue, 3, NoCard, 0, {{3, 2}}, {{3, 102}}, {{Blue, 3, 50}}, true},
      {"red visits blue", Red, 3, NoCard, 0, {{3, 103}}, {{3, 103}}, {{Blue, 3, 100}}},
      {"two floors at once are no skill of blue's", Blue, 3, NoCard, 0, {}, {{3, 102}}, {{Blue, 3, 50}}},
      {"a coin", Blue, 6, NoCard, 30, {}, {}, {{Blue, 6, 30}}},
      {"a card lets all red houses grow",
       Red,
       7,
       OwnGrow,
       0,
       {{1, 1}, {2, 2}, {3, 101}},
       {{1, 2}, {2, 3}, {3, 101}},
       {{Red, 1, 50}, {Red, 2, 100}}},
      {"a card builds for both", Blue, 7, EachGetsOne, 0, {}, {{1, 3}, {2, 103}}, {{Red, 1, 100}, {Blue, 2, 100}}},
  };
  for (const Case& c : kCases) {
    Town before = FirstTown(), after = before;
    for (const auto& [square, code] : c.before) before[std::size_t(square)] = code;
    for (const auto& [square, code] : c.after) after[std::size_t(square)] = code;
    const Turn turn{.team = c.team, .square = c.square, .card = c.card, .coin = c.coin, .after = after};
    EXPECT_EQ(GainsOf(before, turn), c.gains) << c.name;
    EXPECT_EQ(UsesSkill(before, turn), c.usesSkill) << c.name;
  }
}

TEST(DiceBoard_10016, EveryDrawnGameCanBePlayed) {
  std::mt19937_64 chance(7);
  constexpr int kGames = 500, kRounds = 3;
  double sum = 0;
  for (int i = 0; i < kGames; ++i) {
    const Game game = Draw(kRounds, chance);
    std::array<int, kTeams> places{};
    for (const Turn& turn : game.turns) {
      int& place = places[std::size_t(turn.team)];
      place = (place + turn.dice[0] + turn.dice[1]) % kSquares;
      EXPECT_EQ(turn.square, place);
      EXPECT_EQ(turn.after[std::size_t(place)] == kCardSquare, turn.card != NoCard);
    }
    sum += game.TimesOf(Red) + game.TimesOf(Blue);
  }
  const double mean = sum / kGames / kTeams;
  EXPECT_GT(mean, 150);
  EXPECT_LT(mean, 450) << "a team's multiplier, on which the machine's odds rest";
}

}  // namespace
}  // namespace DiceBoard
