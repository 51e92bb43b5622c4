#include "machine.h"

namespace Theme10009 {

Machine Content() {
  // These reels have no coins, because the gateway adds the coins itself. If two sets of reels have the same symbols,
  // the game uses the second one only while the reels turn.
  const std::vector<Extra> base = {{2001, {2, 2, 2, 2, 2}}, {1001, {0, 3, 3, 3, 3}}},
                           free = {{2001, {2, 2, 2, 2, 2}}, {1001, {0, 2, 2, 2, 2}}};
  return {
      .name = "theme10009",
      .gameType = 1009,
      .scene = 1009,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {50, 180, 700}},
                  {2, 3, {40, 120, 500}},
                  {3, 4, {30, 90, 350}},
                  {4, 4, {25, 70, 250}},
                  {5, 4, {20, 60, 200}},
                  {6, 5, {12, 35, 120}},
                  {7, 5, {12, 30, 100}},
                  {8, 5, {10, 25, 80}},
                  {9, 5, {10, 25, 80}},
                  {10, 5, {6, 20, 60}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{2001, base},
                 {2011, free},
                 {2002, base},
                 {2012, free},
                 {.id = 2021, .rows = {6}, .lines = 0, .isCells = true}},
      .lines = 50,
      .jackpots = {{0, 10}, {1, 20}, {2, 50}, {3, 100}, {4, 1000}},
      .freeSpins = {{3, 8}, {4, 12}, {5, 16}},
      .times = {{"MG_ting_scatter", 1000}, {"bigWin_Nice", 1000}, {"bigWin_big", 2500}},
      .sounds = {{600, {"th10009_basegame_bg", "th10009_freegame_bg", "th10009_respingame_bg"}},
                 {1000, {"reel_stop", "th10009_win", "th10009_win_end", "th10009_nice_win", "th10009_nice win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won in respins, not on the reels
}

}  // namespace Theme10009
