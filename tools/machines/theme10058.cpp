#include "machine.h"

namespace Theme10058 {

Machine Content() {
  // The machine's reels have no bonus symbols, and not the symbols that open in free games: the gateway adds them
  // itself.
  return {
      .name = "theme10058",
      .gameType = 1058,
      .scene = 1058,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{0, 3, {80, 250, 1000}},
                  {1, 4, {50, 200, 600}},
                  {2, 4, {40, 150, 500}},
                  {3, 4, {35, 100, 400}},
                  {4, 5, {25, 80, 250}},
                  {5, 5, {20, 50, 150}},
                  {6, 5, {15, 40, 100}},
                  {7, 5, {15, 30, 80}},
                  {8, 5, {10, 20, 60}},
                  {9, 5, {5, 20, 60}}},
      .wilds = {1001},
      .scatters = {30},
      .wheels = {{1001, {{30, {2, 2, 1, 2, 2}}, {1001, {0, 1, 1, 1, 1}, 3}}},
                 {1011, {{30, {1, 1, 1, 1, 1}}, {1001, {0, 1, 2, 1, 1}, 3}}},
                 {.id = 1021, .lines = 0, .isCells = true}},
      .lines = 25,
      .jackpots = {{0, 10, true}, {1, 20, true}, {2, 100}, {4, 1000}},
      .freeSpins = {{3, 10}, {4, 15}, {5, 20}},
      .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}, {"MG_win_linetobigwin", 1500}},
      .sounds = {{600, {"th10058_basegame", "th10058_bgm_fg", "th10058_bgm_sfg", "th10058_respin_expect"}},
                 {1000, {"reel_stop", "th10058_win", "th10058_win_end", "th10058_nice_win", "th10058_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   // Empty lists: jackpots are won in the bonus, not on the reels, and are open at all bets.
                   {"levels", ordered_json::array()}}};
}

}  // namespace Theme10058
