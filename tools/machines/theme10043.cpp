#include "machine.h"

namespace Theme10043 {

Machine Content() {
  // These reels have no gold, because the gateway adds it itself, on the first four reels.
  return {
      .name = "theme10043",
      .gameType = 1043,
      .scene = 1043,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {50, 150, 500}},
                  {2, 3, {40, 120, 400}},
                  {3, 4, {30, 90, 300}},
                  {4, 4, {25, 70, 220}},
                  {5, 5, {12, 35, 110}},
                  {6, 5, {12, 35, 110}},
                  {7, 5, {10, 35, 100}},
                  {8, 6, {7, 25, 75}},
                  {9, 6, {7, 25, 75}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{1001, {{2001, {2, 2, 2, 2, 0}}, {1001, {0, 3, 3, 3, 3}}}},
                 {1011, {{2001, {1, 1, 1, 1, 0}}, {1001, {0, 4, 4, 4, 4}, 2}}},
                 {.id = 1010, .lines = 0, .isCells = true}},
      .lines = 50,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .freeSpins = {{3, 8}, {4, 15}},
      .times = {{"MG_ting_scatter", 1500},
                {"MG_win_bonus", 3000},
                {"MG_win_linetobigwin", 2500},
                {"MG_scatter_enter", 2000},
                {"FG_endlin0_show", 500},
                {"FG_endlin1_show", 3000}},
      .sounds = {{600, {"th10043_basegame", "th10043_freegame", "th10043_wheelgame", "th10043_respingame"}},
                 {1000, {"reel_stop", "th10043_win", "th10043_win_end", "th10043_nice_win", "th10043_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   // `jackpotWheels` is empty, because jackpots are won on the wheel, not on the reels.
                   {"jackpotBets", {0, 10000, 30000, 60000, 150000}}}};
}

}  // namespace Theme10043
