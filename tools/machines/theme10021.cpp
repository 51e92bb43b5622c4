#include "machine.h"

namespace Theme10021 {

Machine Content() {
  // These reels have no coins or tunnels, because the gateway adds them itself.
  const std::vector<Extra> extras = {{1001, {0, 2, 2, 2, 2}}, {2001, {2, 1, 2, 1, 2}}};
  return {
      .name = "theme10021",
      .gameType = 1021,
      .scene = 1021,
      .reels = 5,
      .rows = 5,
      .plainFillers = true,
      .symbols = {{0, 4, {60, 260, 1040}},
                  {1, 5, {50, 205, 830}},
                  {2, 5, {40, 155, 620}},
                  {3, 6, {31, 125, 520}},
                  {4, 6, {26, 105, 410}},
                  {5, 7, {19, 60, 260}},
                  {6, 7, {16, 50, 205}},
                  {7, 8, {12, 40, 155}},
                  {8, 8, {12, 31, 130}},
                  {9, 9, {10, 26, 85}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{1001, extras}, {1011, extras}, {1012, extras, {6}}, {1013, extras, {8}}},
      .lines = 30,
      .jackpots = {{0, 10}, {1, 25}, {2, 60}, {3, 150}, {4, 1000}},
      .times = {{"FG_win_lin0", 300},
                {"FG_win_lin1", 1500},
                {"FG_winbig_show", 300},
                {"MG_ting_scatter", 2000},
                {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10021_basegame_bg", "th10021_freegame_bg", "th10021_wheel_bg"}},
                 {1000, {"reel_stop", "th10021_win", "th10021_win_end", "th10021_nice_win", "th10021_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"levels", {10000, 10000, 30000, 60000, 150000}},
                   {"jackpotBets", {10000, 10000, 30000, 60000, 150000}},
                   {"jackpotsApart", true},
                   // Empty: tunnels win jackpots, and the wheel can win GRAND, but the reels win none.
                   {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10021
