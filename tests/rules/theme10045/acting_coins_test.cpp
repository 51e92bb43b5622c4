#include "rules/theme10045/acting_coins.h"

#include <gtest/gtest.h>

namespace {

TEST(ActingCoins_10045, EachKindActsOnceOnTheCoinsThatAreThere) {
  constexpr std::int64_t kBet = 30000;
  struct Case {
    const char* name;
    std::vector<Grid> boards;
    std::map<Cell, std::int64_t> worth;
  };
  const Case kCases[] = {
      {"a dragon doubles before a tiger gathers",
       {{{10010, 30020, 40000}}},
       {{{0, 0}, 60000}, {{0, 1}, 60000}, {{0, 2}, 120000}}},
      {"what a tiger has gathered is doubled later, and gathered by the next one",
       {{{10010, 40000, 0, 0}}, {{10010, 40000, 40001, 30010}}},
       {{{0, 0}, 60000}, {{0, 1}, 60000}, {{0, 3}, 30000}, {{0, 2}, 150000}}},
      {"two dragons double each other's coins",
       {{{30010, 30010, 10001}}},
       {{{0, 0}, 60000}, {{0, 1}, 30000}, {{0, 2}, 12000}}},
      {"a jackpot comes eight times at most",
       {{{112, 118, 30010}}},
       {{{0, 0}, 1200000}, {{0, 1}, 2400000}, {{0, 2}, 30000}}},
      {"a koi's jackpot", {{{211}}}, {{{0, 0}, 300000}}},
  };
  for (const Case& c : kCases) {
    ActingCoins coins(kBet, {300000, 600000, 3000000, 30000000});
    for (const Grid& board : c.boards)
      for (const Cell at : coins.Land(board)) coins.Act(at);
    for (const auto& [at, worth] : c.worth) EXPECT_EQ(coins.Worth(at), worth) << c.name << ", row " << at.y;
  }
}

TEST(ActingCoins_10045, AKoiStopsAtItsOwnPrizeFromAnyStart) {
  EXPECT_EQ(KoiDraws(20030, 0), (std::vector{211, 20025, 20030}));
  EXPECT_EQ(KoiDraws(20040, 20030), (std::vector{20030, 20035, 20040}));
  // A koi runs through a list of prizes, from its previous prize to the new one. 20025 comes before 20100 in this list,
  // so the koi begins again at the first prize, 211.
  EXPECT_EQ(KoiDraws(20025, 20100), (std::vector{211, 20025}));
  EXPECT_EQ(KoiDraws(20999, 20100), (std::vector{20999}));  // an unknown prize is shown alone
}

}  // namespace
