#include "machine.h"

namespace Theme10057 {

Machine Content() {
  // "Quick hits" are symbols from 3000 on. The number above 3000 is their value in tenths of the bet: 3005 pays half a
  // bet.
  const std::vector<Extra> base = {{3000, {2, 2, 2, 2, 2}}, {3002, {1, 1, 1, 1, 1}}, {3005, {1, 1, 1, 1, 1}},
                                   {3010, {1, 0, 1, 0, 1}}, {3020, {0, 1, 0, 1, 0}}, {1001, {0, 2, 2, 2, 2}}};
  return {
      .name = "theme10057",
      .gameType = 1057,
      .scene = 1057,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 4, {30, 125, 600}},
                  {2, 5, {25, 80, 400}},
                  {3, 6, {15, 60, 250}},
                  {4, 6, {12, 40, 150}},
                  {5, 7, {8, 30, 120}},
                  {6, 8, {6, 20, 80}},
                  {7, 8, {6, 20, 80}}},
      .wilds = {1001},
      .wheels = {{1001, base}, {1011, base}, {.id = 1002, .extras = base, .rows = {6}}},
      .lines = 30,
      .jackpots = {{4, 300}, {6, 1000}},
      .times = {{"MG_ting_scatter", 1500}},
      .sounds = {{600, {"th10057_basegame", "th10057_bgm_fg", "th10057_bgm_super"}},
                 {1000, {"reel_stop", "th10057_win", "th10057_win_end", "th10057_nice_win", "th10057_nice win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      // `levels` are the lowest bets that open the lamps and the two jackpots.
      .ownRules = {{"levels", {30000, 60000, 150000}},
                   {"jackpotBets", {60000, 150000}},
                   {"jackpotsApart", true},
                   {"jackpotWheels", {1001, 1011, 1002}}}};
}

}  // namespace Theme10057
