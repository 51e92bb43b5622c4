#include "machine.h"

namespace Theme10011 {

Machine Content() {
  // These reels have no scatters and no coins, and no column that starts respins. The gateway adds these symbols
  // itself.
  const std::vector<Extra> base = {{2011, {2, 1, 1, 1, 1}, 3}, {1001, {0, 1, 1, 1, 1}, 3}};
  const std::vector<Extra> free = {{2011, {2, 2, 2, 1, 1}, 3}, {1001, {0, 2, 1, 2, 1}, 3}};
  std::vector<Extra> plain;  // all symbols except medals, for respins
  for (int symbol = 0; symbol < 9; ++symbol) plain.push_back({symbol, {5, 5, 5, 5, 5}});
  return {
      .name = "theme10011",
      .gameType = 1011,
      .scene = 1011,
      .reels = 5,
      .rows = 8,
      .plainFillers = true,
      .symbols = {{2011, 0, {50, 150, 300}},
                  {0, 5, {40, 120, 300}},
                  {1, 5, {40, 100, 250}},
                  {2, 6, {30, 80, 250}},
                  {3, 6, {30, 80, 250}},
                  {4, 8, {20, 60, 200}},
                  {5, 8, {20, 60, 200}},
                  {6, 9, {16, 50, 160}},
                  {7, 9, {16, 50, 160}},
                  {8, 9, {16, 50, 160}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{1001, base},
                 {1011, free},
                 {1002, base},
                 {1012, free},
                 {.id = 2001, .extras = plain, .rows = {10}, .isCells = true, .hasOnlyExtras = true}},
      .lines = 60,
      .jackpots = {{0, 10}, {1, 20}, {2, 50}, {3, 200}, {4, 1000}},
      .times = {{"MG_win_bonus", 3000}, {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10011_basegame_bg", "th10011_freegame_bg", "th10011_respingame_bg", "th10011_feature_bg"}},
                 {1000, {"reel_stop", "th10011_win", "th10011_win_end", "th10011_nice_win", "th10011_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won in respins, not on the reels
}

}  // namespace Theme10011
