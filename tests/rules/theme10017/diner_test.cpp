#include "rules/theme10017/diner.h"

#include <gtest/gtest.h>

using namespace Diner;

TEST(Diner_10017, SymbolsThatStayBringCoinsAJackpotOrAGuestsGame) {
  const std::pair<int, Reward> cases[] = {{kParty, {}},
                                          {2000, {}},
                                          {2001, {.tenths = 1}},
                                          {2100, {.tenths = 100}},
                                          {3001, {.jackpot = 0}},
                                          {3003, {.jackpot = 2}},
                                          {3004, {.person = OXBELL}},
                                          {3007, {.person = TAMSKE}}};
  for (const auto& [symbol, reward] : cases) EXPECT_EQ(RewardOf(symbol), reward) << symbol;
}

TEST(Diner_10017, OnlyTheSmallWildsMultiply) {
  const std::pair<int, int> cases[] = {{1001, 1}, {1002, 2}, {1003, 3}, {1004, 1}, {1006, 1}};
  for (const auto& [wild, times] : cases) EXPECT_EQ(TimesOf(wild), times) << wild;
}
