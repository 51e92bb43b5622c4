#include "machine.h"

namespace Theme10018 {

Machine Content() {
  const std::vector<Extra> base = {{1001, {0, 2, 2, 2, 2}}, {2001, {2, 2, 2, 2, 2}}};
  const std::vector<Extra> free = {{1001, {0, 1, 1, 1, 1}}, {2001, {2, 0, 2, 0, 2}}, {2021, {0, 0, 3, 0, 0}}};
  // In super free games, the three highest symbols (0 to 2) are also wild. So there are only a few of them.
  const std::vector<Extra> super = {{0, {1, 1, 1, 1, 1}}, {1, {1, 1, 1, 1, 1}}, {2, {2, 2, 2, 2, 2}},
                                    {3, {6, 6, 6, 6, 6}}, {4, {7, 7, 7, 7, 7}}, {5, {8, 8, 8, 8, 8}},
                                    {6, {8, 8, 8, 8, 8}}, {7, {9, 9, 9, 9, 9}}, {8, {9, 9, 9, 9, 9}}};
  return {
      .name = "theme10018",
      .gameType = 1018,
      .scene = 1018,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{0, 4, {50, 195, 730}},
                  {1, 5, {39, 145, 480}},
                  {2, 5, {29, 95, 390}},
                  {3, 6, {24, 80, 290}},
                  {4, 7, {15, 39, 145}},
                  {5, 7, {15, 39, 120}},
                  {6, 8, {10, 29, 95}},
                  {7, 8, {10, 24, 80}},
                  {8, 8, {5, 24, 75}}},
      .wilds = {1001, 1002, 1003, 1004},
      .scatters = {2001},
      .wheels = {{1001, base},
                 {.id = 1021, .extras = free, .rows = {6}},
                 {.id = 1011},
                 {.id = 1031, .extras = super, .rows = {6}, .hasOnlyExtras = true}},
      .lines = 50,
      .jackpots = {{0, 10}, {1, 20}, {2, 50}, {4, 100}, {5, 1000}},
      .freeSpins = {{3, 8}, {4, 10}, {5, 12}},
      .times = {{"MG_win_linetobigwin", 1000},
                {"MG_scatter_enter", 1500},
                {"MG_ting_scatter", 1500},
                {"MG_win_bonus", 2000},
                {"FG_endlin0_show", 500},
                {"FG_endlin1_show", 2000},
                {"FG_winbig_show", 500},
                {"FG_win_lin0", 500},
                {"FG_win_lin1", 2000}},
      .sounds = {{600,
                  {"th10018_basegame", "th10018_respingame", "th10018_wheelgame", "th10018_pickgame_bg",
                   "th10018_freegame2_bg"}},
                 {1000, {"reel_stop", "th10018_win", "th10018_win_end", "th10018_nice_win", "th10018_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      // `levels` are the lowest bets that open Mini, Minor, the doors, Major, Grand and Super.
      .ownRules = {{"levels", {10000, 10000, 30000, 60000, 150000, 300000}},
                   {"jackpotBets", {10000, 10000, 60000, 150000, 300000}},
                   {"jackpotsApart", true},
                   {"jackpotWheels", {1001, 1021, 1011, 1031}}}};
}

}  // namespace Theme10018
