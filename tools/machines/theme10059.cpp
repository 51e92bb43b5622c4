#include "machine.h"

namespace Theme10059 {

Machine Content() {
  // Coins are the symbols from 2000 on. The number above 2000 is their value in tenths of the bet: 2005 pays half a
  // bet. Symbols 31, 32 and 33 fill the three drums.
  const std::vector<Extra> base = {{2002, {1, 1, 1, 1, 1}}, {2005, {1, 1, 1, 1, 1}}, {2010, {1, 1, 1, 0, 1}},
                                   {2020, {0, 1, 0, 1, 1}}, {2050, {0, 0, 1, 0, 0}}, {31, {1, 1, 1, 1, 1}},
                                   {32, {1, 1, 1, 1, 1}},   {33, {1, 1, 1, 1, 1}},   {1001, {0, 2, 2, 2, 0}}};
  const std::vector<Extra> free = {{34, {1, 1, 1, 1, 1}}, {1001, {0, 2, 2, 2, 0}}};
  return {
      .name = "theme10059",
      .gameType = 1059,
      .scene = 1059,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {20, 60, 250}},
                  {2, 4, {15, 40, 150}},
                  {3, 4, {10, 30, 120}},
                  {4, 5, {10, 25, 100}},
                  {5, 6, {5, 12, 40}},
                  {6, 6, {5, 12, 40}},
                  {7, 7, {4, 10, 30}},
                  {8, 7, {4, 8, 25}},
                  {9, 8, {3, 8, 20}}},
      .wilds = {1001},
      .wheels = {{1001, base}, {1011, free}},
      .lines = 0,
      .baseBets = 31,
      .jackpots = {{0, 10}, {1, 25}, {2, 60}, {4, 250}, {6, 1000}},
      .times = {{"MG_scatter_enter", 1000}, {"MG_ting_scatter", 1200}},
      .sounds = {{600, {"th10059_basegame", "th10059_freegame"}},
                 {1000, {"reel_stop", "th10059_win", "th10059_win_end", "th10059_nice_win", "th10059_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"LineWinConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   // `jackpotWheels` is empty, because jackpots are won when the player picks, not on the reels.
                   {"jackpotBets", {0, 10000, 30000, 60000, 150000}}}};
}

}  // namespace Theme10059
