#include "machine.h"

namespace Theme10025 {

Machine Content() {
  // These reels have no coins, and no wild that covers a whole reel: the gateway adds them itself. In free games, wilds
  // cover single cells.
  const std::vector<Extra> base = {{2001, {5, 0, 5, 0, 5}}};
  const std::vector<Extra> free = {{1003, {0, 2, 2, 2, 2}}, {2011, {1, 1, 1, 1, 1}}};
  return {
      .name = "theme10025",
      .gameType = 1025,
      .scene = 1025,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{0, 4, {50, 255, 1010}},
                  {1, 5, {40, 205, 610}},
                  {2, 5, {40, 125, 510}},
                  {3, 6, {30, 100, 410}},
                  {4, 7, {20, 50, 205}},
                  {5, 7, {15, 50, 150}},
                  {6, 8, {10, 40, 125}},
                  {7, 8, {10, 30, 100}},
                  {8, 8, {8, 30, 80}}},
      .wilds = {1001, 1002, 1003},
      .scatters = {2001},
      .wheels = {{.id = 1001, .extras = base, .offset = 4},
                 {1011, free},
                 {.id = 1021, .lines = 0, .isCells = true},
                 {.id = 1022, .lines = 0, .isCells = true}},
      .lines = 25,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .times = {{"MG_win_linetobigwin", 1000},
                {"MG_ting_scatter", 1500},
                {"MG_win_bonus", 2000},
                {"MG_scatter_enter", 1500},
                {"FG_endlin0_show", 500},
                {"FG_endlin1_show", 2000}},
      .sounds = {{600, {"th10025_basegame", "th10025_freegame_bgm", "th10025_respin_bgm", "th10025_wheelgame_bgm"}},
                 {1000, {"reel_stop", "th10025_win", "th10025_win_end", "th10025_nice_win", "th10025_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"levels", {10000, 30000, 60000, 10000}},
                   {"jackpotBets", {10000, 30000, 60000, 10000}},
                   {"jackpotsApart", true},
                   // Empty: jackpots are won by coins, full columns and the wheel.
                   {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10025
