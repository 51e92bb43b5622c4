#pragma once
// Checks rows of rankings. A row shows a player or a prize.

#include <gtest/gtest.h>

#include "protocol/Rank.msg.h"
#include "shown.h"

// Checks how a row of a ranking shows its place. The first three places have a medal; the others show `text`.
inline void ExpectPlace(const Node& row, int place, const std::string& text) {
  for (const int medal : {1, 2, 3}) EXPECT_EQ(Shown::Is(row, "medal" + std::to_string(medal)), medal == place) << text;
  EXPECT_EQ(Shown::Words(row, "rank"), place > 3 ? text : "");
}
inline void ExpectPlayer(const Node& row, const PlatEvent::UserRankPointsInfo& player, int place, bool isOwn) {
  ExpectPlace(row, place, std::to_string(place));
  EXPECT_EQ(Shown::Words(row, "name").substr(0, 5), player.nickName->substr(0, 5));
  EXPECT_EQ(Shown::Words(row, "points"), std::to_string(*player.score));
  EXPECT_EQ(Shown::Is(row, "di"), isOwn);
}
// Checks a row that shows the prize for the places from `first` to `last`.
inline void ExpectPrize(const Node& row, int first, int last, const std::string& coins) {
  const std::string text = std::to_string(first) + (first == last ? "" : "-" + std::to_string(last));
  ExpectPlace(row, first == last ? first : 4, text);
  EXPECT_EQ(Shown::Words(row, "coins"), coins) << text;
}
