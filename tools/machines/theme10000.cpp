#include "machine.h"

namespace Theme10000 {

// A symbol is {number, how often it is on each reel, what 3, 4 and 5 in a row pay}. 1001 is the wild, and 20 is the
// scatter. The set of reels 1001 is for the base game, 1011 for free games, and 1021 for a bonus.
Machine Content() {
  return {
      .name = "theme10000",
      .gameType = 1000,
      .scene = 1000,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 2, {50, 200, 1000}},
                  {2, 3, {40, 150, 750}},
                  {3, 3, {30, 100, 500}},
                  {4, 3, {25, 80, 300}},
                  {5, 4, {20, 60, 200}},
                  {6, 4, {15, 40, 150}},
                  {7, 4, {10, 30, 100}},
                  {8, 4, {10, 25, 80}},
                  {9, 4, {6, 20, 60}},
                  {10, 4, {6, 15, 50}},
                  {11, 4, {6, 15, 50}}},
      .wilds = {1001},
      .scatters = {20},
      .wheels = {{1001, {{20, {2, 2, 2, 2, 2}}, {1001, {0, 4, 4, 4, 0}}}},
                 {1011, {{20, {2, 2, 2, 2, 2}}, {1001, {0, 6, 6, 6, 0}}}},
                 {1021, {{1001, {0, 4, 4, 4, 0}}}}},
      .lines = 30,
      .jackpots = {{0, 10}, {1, 20}, {2, 50}, {3, 100}, {4, 1000}},
      .freeSpins = {{3, 8}, {4, 12}, {5, 20}},
      .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}},
      .sounds = {{600, {"th10000_basegame", "th10000_freegame"}},
                 {1000, {"th10000_win", "th10000_win_end", "th10000_nice_win", "th10000_nice_win_end", "reel_stop"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotBets", {0, 10000, 30000, 60000, 150000}}}};
}

}  // namespace Theme10000
