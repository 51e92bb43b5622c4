#include "machine.h"

namespace Theme10024 {

Machine Content() {
  // These reels have no snakes and no coins, because the gateway adds them itself. The first and the last reel have no
  // wilds.
  const std::vector<Extra> wilds = {{1001, {0, 3, 3, 3, 0}}};
  return {
      .name = "theme10024",
      .gameType = 1024,
      .scene = 1024,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 5, {55, 270, 1070}},
                  {2, 5, {45, 160, 640}},
                  {3, 6, {32, 135, 540}},
                  {4, 6, {27, 105, 430}},
                  {5, 7, {21, 65, 270}},
                  {6, 7, {21, 55, 215}},
                  {7, 8, {16, 45, 160}},
                  {8, 8, {13, 37, 135}},
                  {9, 9, {11, 27, 105}}},
      .wilds = {1001},
      .wheels = {{.id = 1001, .extras = wilds, .isCells = true},
                 {.id = 1011, .extras = wilds, .isCells = true},
                 {.id = 1100, .lines = 0, .isCells = true}},
      .lines = 40,
      .jackpots = {{0, 10}, {1, 25}, {2, 60}, {3, 150}, {4, 1000}},
      .times = {{"FG_start_show", 500},
                {"FG_win_lin0", 300},
                {"FG_win_lin1", 1500},
                {"FG_win_lin2", 2500},
                {"MG_ting_scatter", 1500},
                {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10024_ngBgm", "th10024_fgBgm", "th10024_bgBgm"}},
                 {1000, {"reel_stop", "th10024_win", "th10024_win_end", "th10024_nice_win", "th10024_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"levels", {10000, 10000, 30000, 60000, 150000}},
                   {"jackpotBets", {10000, 10000, 30000, 60000, 150000}},
                   {"jackpotsApart", true},
                   {"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won by snakes, not on the reels
}

}  // namespace Theme10024
