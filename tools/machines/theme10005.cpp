#include "machine.h"

namespace Theme10005 {

namespace {

// The steps of the map. A castle has respins that begin with orbs at the given places. All other steps have six cards.
// The fifth card multiplies the win of the next castle.
ordered_json Steps() {
  constexpr int kSteps = 50;
  const std::vector<int> castles = {3, 7, 13, 17, 21, 25, 28, 32, 37, 43, 50};
  ordered_json steps;
  std::size_t before = 0;
  for (int step = 1; step <= kSteps; ++step) {
    ordered_json places = ordered_json::array(), cards = ordered_json::array();
    if (before < castles.size() && castles[before] == step) {
      const int orbs = 5 + int(++before) / 2;
      for (int i = 0; i < orbs; ++i) places.push_back({{"x", i % 5}, {"y", (i / 5 + i * 2 + step) % 4}});
    } else {
      for (const int coins : {4, 5, 6, 8}) cards.push_back({{"type", 2}, {"val", coins}});
      cards.push_back({{"type", 1}, {"val", 1 + step % 2}});
      cards.push_back({{"type", 2}, {"val", 10}});
    }
    steps.push_back({{"step", step}, {"startPosList", places}, {"wheelNodes", cards}});
  }
  return steps;
}

}  // namespace

Machine Content() {
  const std::vector<Extra> base = {{20, {0, 4, 4, 4, 0}},   {1001, {0, 2, 2, 2, 2}}, {2001, {1, 0, 1, 0, 1}},
                                   {2002, {0, 1, 0, 1, 0}}, {2003, {1, 0, 0, 1, 0}}, {2004, {0, 1, 0, 0, 1}},
                                   {2005, {0, 0, 1, 0, 0}}};
  const std::vector<Extra> free = {{20, {0, 3, 3, 3, 0}},   {1001, {0, 3, 3, 3, 3}}, {2001, {1, 0, 1, 0, 1}},
                                   {2002, {0, 1, 0, 1, 0}}, {2003, {1, 0, 0, 1, 0}}, {2004, {0, 1, 0, 0, 1}},
                                   {2005, {1, 0, 1, 0, 0}}, {2006, {0, 1, 0, 1, 1}}};
  return {
      .name = "theme10005",
      .gameType = 1005,
      .scene = 1005,
      .reels = 5,
      .rows = 4,
      .plainFillers = true,
      .symbols = {{1, 4, {10, 50, 200}},
                  {2, 5, {8, 40, 150}},
                  {3, 5, {8, 30, 120}},
                  {4, 6, {6, 25, 100}},
                  {5, 6, {6, 20, 80}},
                  {6, 7, {4, 15, 50}},
                  {7, 7, {4, 15, 50}},
                  {8, 8, {3, 10, 40}},
                  {9, 8, {3, 10, 40}},
                  {10, 9, {2, 8, 30}},
                  {11, 9, {2, 8, 30}}},
      .wilds = {1001},
      .scatters = {20},
      .wheels = {{.id = 1001, .extras = base}, {.id = 1011, .extras = free}, {.id = 1041, .lines = 0, .isCells = true}},
      .lines = 50,
      .baseBets = 5,
      .jackpots = {{0, 10}, {1, 25}, {2, 60}, {3, 150}, {4, 1000}},
      .freeSpins = {{3, 8}},
      .times = {{"bigWin_Nice", 500}, {"bigWin_big", 2000}},
      .sounds = {{600, {"th10005_basegame_bgm", "th10005_feeegame_bgm", "th10005_bonusgame_bgm"}},
                 {1000, {"reel_stop", "th10005_win", "th10005_win_end", "th10005_nice_win", "th10005_nicewin_end"}}},
      .ownConfig = {{"nodeInfos", Steps()}},
      // `levels` are the lowest bets that open Mini, Minor, the meter, Major, Maxi and Grand.
      .ownRules = {{"levels", {10000, 10000, 30000, 60000, 150000, 300000}},
                   {"jackpotBets", {10000, 10000, 60000, 150000, 300000}},
                   {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10005
