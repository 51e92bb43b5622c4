#include "machine.h"

namespace Theme10054 {

Machine Content() {
  // Canoes (2001), gems (4000) and palms (1001) fly into the pots. If a stone (11) lands on the first reel, the other
  // reels turn longer.
  const std::vector<Extra> base = {
      {2001, {2, 2, 2, 2, 2}}, {4000, {2, 2, 2, 2, 2}}, {1001, {0, 3, 3, 3, 2}}, {11, {1, 0, 0, 0, 0}}};
  std::vector<Extra> free = base;
  free[2] = {1001, {0, 6, 6, 6, 4}};
  return {
      .name = "theme10054",
      .gameType = 1054,
      .scene = 1054,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 4, {60, 245, 980}},
                  {2, 5, {50, 175, 590}},
                  {3, 5, {39, 120, 395}},
                  {4, 6, {30, 100, 295}},
                  {5, 8, {20, 60, 195}},
                  {6, 8, {20, 50, 150}},
                  {7, 8, {15, 39, 120}},
                  {8, 9, {10, 30, 100}},
                  {9, 9, {10, 25, 80}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{1001, base}, {1002, free}, {.id = 1010, .rows = {5}, .lines = 0, .isCells = true}},
      .lines = 30,
      .jackpots = {{0, 10}, {1, 20}, {2, 50}, {4, 100}, {6, 1000}},
      .times = {{"MG_ting_scatter", 1200}},
      .sounds = {{600, {"th10054_basegame", "th10054_freegame_bgm", "th10054_pickgame_bgm", "th10054_collectgame_bgm"}},
                 {1000, {"reel_stop", "th10054_win", "th10054_win_end", "th10054_nice_win", "th10054_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won in features, not on the reels
}

}  // namespace Theme10054
