#include "machine.h"

namespace Theme10008 {

Machine Content() {
  // These reels have no coins, because the gateway adds the coins itself.
  const std::vector<Extra> huts = {{1002, {4, 0, 4, 0, 4}}, {1001, {0, 2, 2, 2, 2}}};
  return {
      .name = "theme10008",
      .gameType = 1008,
      .scene = 1008,
      .reels = 5,
      .rows = 4,
      .plainFillers = true,
      .symbols = {{1, 3, {20, 80, 300}},
                  {2, 4, {15, 50, 200}},
                  {3, 4, {12, 40, 150}},
                  {4, 5, {10, 30, 100}},
                  {5, 5, {10, 25, 80}},
                  {6, 6, {6, 15, 50}},
                  {7, 6, {6, 15, 40}},
                  {8, 7, {5, 12, 35}},
                  {9, 7, {5, 10, 30}},
                  {10, 8, {4, 8, 25}},
                  {11, 8, {4, 8, 25}}},
      .wilds = {1001},
      .scatters = {1002},
      .wheels = {{1001, huts},
                 {1011, {{1002, {4, 0, 4, 0, 4}}, {1001, {0, 4, 4, 4, 4}}}},
                 {.id = 1021, .isCells = true}},
      .lines = 0,
      .baseBets = 20,
      .jackpots = {{0, 5}, {1, 10}, {2, 50}, {4, 1000}},
      .freeSpins = {{3, 8}},
      .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}},
      .sounds = {{600,
                  {"th10008_base_bgm", "th10008_free_bgm", "th10008_respin_bgm", "th10008_respin_bgm2",
                   "th10008_pickgame_bgm"}},
                 {1000, {"reel_stop", "th10008_win", "th10008_win_end", "th10008_nice_win", "th10008_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"LineWinConfig", ordered_json::array()}},
      // `levels` are the lowest bets that open Mini, Minor, the row of free games, Major and Grand.
      .ownRules = {{"levels", {10000, 10000, 30000, 30000, 60000}},
                   {"jackpotBets", {10000, 10000, 30000, 60000}},
                   {"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won in bonuses, not on the reels
}

}  // namespace Theme10008
