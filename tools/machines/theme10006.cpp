#include "machine.h"

namespace Theme10006 {

Machine Content() {
  // These reels have no coins, because the gateway adds the coins itself.
  const std::vector<Extra> clouds = {{2000, {4, 0, 4, 0, 4}}, {1001, {0, 2, 2, 2, 2}}};
  return {
      .name = "theme10006",
      .gameType = 1006,
      .scene = 1006,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{0, 3, {60, 150, 600}},
                  {1, 4, {40, 100, 400}},
                  {2, 4, {30, 80, 300}},
                  {3, 5, {20, 60, 200}},
                  {4, 6, {12, 30, 100}},
                  {5, 6, {12, 30, 80}},
                  {6, 7, {10, 25, 60}},
                  {7, 7, {9, 22, 55}},
                  {8, 8, {8, 18, 45}}},
      .wilds = {1001},
      .scatters = {2000},
      .wheels = {{1001, clouds}, {1002, {{1001, {0, 3, 3, 3, 3}}}}, {.id = 1020, .isCells = true}},
      .lines = 0,
      .baseBets = 24,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .freeSpins = {{3, 10}},
      .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}},
      .sounds = {{600, {"th10006_base_bgm", "th10006_free_bgm", "th10006_respin_bgm", "th10006_pickgame_bgm"}},
                 {1000, {"reel_stop", "th10006_win", "th10006_win_end", "th10006_nice_win", "th10006_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"LineWinConfig", ordered_json::array()}},
      // `levels` are the lowest bets that open Mini, Minor, the row of respins, Major and Grand.
      .ownRules = {{"levels", {10000, 10000, 30000, 30000, 60000}},
                   {"jackpotBets", {10000, 10000, 30000, 60000}},
                   {"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won in a match, not on the reels
}

}  // namespace Theme10006
