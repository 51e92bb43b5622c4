#include "machine.h"

namespace Theme10065 {

Machine Content() {
  // Eggs of three colours (2000, 3000, 4000) fly into the nests. If a dinosaur (11) lands on the first reel, the other
  // reels turn longer.
  const std::vector<Extra> base = {{2000, {2, 1, 2, 1, 2}}, {3000, {1, 2, 1, 2, 1}}, {4000, {2, 1, 2, 1, 2}},
                                   {1001, {0, 3, 3, 3, 2}}, {11, {2, 0, 0, 0, 0}},   {20, {2, 2, 2, 2, 2}}};
  const std::vector<Extra> free = {{1001, {0, 6, 6, 6, 4}}, {11, {3, 0, 0, 0, 0}}, {20, {2, 2, 2, 2, 2}}};
  return {
      .name = "theme10065",
      .gameType = 1065,
      .scene = 1065,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 4, {70, 300, 1500}},
                  {2, 5, {60, 200, 800}},
                  {3, 5, {40, 120, 500}},
                  {4, 6, {30, 100, 300}},
                  {5, 8, {25, 70, 250}},
                  {6, 8, {25, 60, 200}},
                  {7, 8, {15, 50, 150}},
                  {8, 9, {10, 30, 100}},
                  {9, 9, {10, 25, 80}}},
      .wilds = {1001},
      .scatters = {20},
      .wheels = {{1001, base},
                 {1011, free},
                 {.id = 1021, .rows = {8}, .lines = 0, .isCells = true},
                 {.id = 1022, .rows = {5}, .lines = 0, .isCells = true}},
      .lines = 40,
      .jackpots = {{0, 10}, {1, 20}, {2, 50}, {4, 100}, {6, 1000}},
      .freeSpins = {{3, 8}, {4, 12}, {5, 20}},
      .times = {{"MG_ting_scatter", 1200}},
      .sounds = {{600, {"th10065_basegame", "th10065_freegame", "th10065_freegame2", "th10065_freegame3"}},
                 {1000, {"reel_stop", "th10065_win", "th10065_win_end", "th10065_nice_win", "th10065_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   // `jackpotWheels` is empty, because jackpots are won in the bonus, not on the reels.
                   {"jackpotBets", {0, 10000, 30000, 60000, 150000}}}};
}

}  // namespace Theme10065
