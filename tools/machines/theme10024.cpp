#include "machine.h"

namespace Theme10024 {

Machine Content() {
  // Snakes and coins come to any place: no strip has them. The outer reels have no wilds.
  const std::vector<Extra> wilds = {{1001, {0, 3, 3, 3, 0}}};
  return {
      .name = "theme10024",
      .gameType = 1024,
      .scene = 1024,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 5, {50, 250, 1000}},
                  {2, 5, {40, 150, 600}},
                  {3, 6, {30, 125, 500}},
                  {4, 6, {25, 100, 400}},
                  {5, 7, {20, 60, 250}},
                  {6, 7, {20, 50, 200}},
                  {7, 8, {15, 40, 150}},
                  {8, 8, {12, 35, 125}},
                  {9, 9, {10, 25, 100}}},
      .wilds = {1001},
      .wheels = {{.id = 1001, .extras = wilds, .isCells = true},
                 {.id = 1011, .extras = wilds, .isCells = true},
                 {.id = 1100, .lines = 0, .isCells = true}},
      .lines = 40,
      .jackpots = {{0, 10}, {1, 25}, {2, 60}, {3, 150}, {4, 1000}},
      .times = {{"FG_start_show", 500}, {"MG_ting_scatter", 1500}, {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10024_ngBgm", "th10024_fgBgm", "th10024_bgBgm"}},
                 {1000, {"reel_stop", "th10024_win", "th10024_win_end", "th10024_nice_win", "th10024_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"levels", {10000, 10000, 30000, 60000, 150000}},
                   {"jackpotBets", {10000, 10000, 30000, 60000, 150000}},
                   {"jackpotsApart", true},
                   {"jackpotWheels", ordered_json::array()}}};  // snakes take them
}

}  // namespace Theme10024
