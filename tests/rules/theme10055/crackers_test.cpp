#include "rules/theme10055/crackers.h"

#include <gtest/gtest.h>

using namespace Crackers;

TEST(Crackers_10055, TheirNumberSaysColourAndCoin) {
  const struct {
    int symbol, colour;
    Coin coin;
  } kRows[] = {{2005, -1, {5}},        {2000, -1, {10}},     {5001, -1, {0, 0}},    {31, Purple, {}},
               {33, Green, {}},        {6015, Purple, {15}}, {7015, Red, {15}},     {8999, Green, {999}},
               {5104, Purple, {0, 3}}, {5201, Red, {0, 0}},  {5303, Green, {0, 2}}, {10, -1, {}},
               {1001, -1, {}}};
  for (const auto& row : kRows) {
    EXPECT_EQ(ColourOf(row.symbol), row.colour) << row.symbol;
    EXPECT_EQ(CoinOf(row.symbol), row.coin) << row.symbol;
  }
  for (int colour = 0; colour < kColours; ++colour)
    for (const int coin : {2005, 5002}) {
      const int cracker = CrackerWith(colour, coin);
      EXPECT_EQ(ColourOf(cracker), colour) << cracker;
      EXPECT_EQ(CoinOf(cracker), CoinOf(coin)) << cracker;
    }
}

TEST(Crackers_10055, OnlyCoinsOnTheBoardGrow) {
  EXPECT_EQ(Grown({{2005, 0}, {5001, 2010}}, {{10, 5}, {0, 3}}), (Grid{{2015, 0}, {5001, 2013}}));
}
