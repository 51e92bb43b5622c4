#include "machine.h"

namespace Theme10051 {

Machine Content() {
  return {
      .name = "theme10051",
      .gameType = 1051,
      .scene = 1051,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {60, 240, 900}},
                  {2, 3, {50, 180, 600}},
                  {3, 4, {40, 125, 450}},
                  {4, 4, {30, 90, 300}},
                  {5, 4, {25, 75, 225}},
                  {6, 5, {15, 45, 150}},
                  {7, 5, {14, 40, 125}},
                  {8, 5, {12, 30, 110}},
                  {9, 5, {10, 28, 90}},
                  {10, 6, {8, 22, 75}}},
      .wilds = {1001, 1002},
      .wheels = {{1001, {{1001, {0, 1, 2, 1, 1}}, {40, {2, 2, 2, 2, 2}, 3}}},
                 {1011, {{1001, {0, 2, 3, 2, 2}}, {40, {2, 2, 2, 2, 2}, 3}}}},
      .lines = 25,
      .smallWins = 11,
      .jackpots = {{0, 5, true}, {1, 10, true}, {2, 20, true}, {3, 50, true}, {4, 200}, {5, 1000}},
      .times = {{"MG_win_bonus", 3000}},
      .sounds = {{600, {"th10051_basegame", "th10051_freegame_bgm", "th10051_wheelgame_bgm"}},
                 {1000, {"reel_stop", "th10051_win", "th10051_win_end", "th10051_nice_win", "th10051_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      // GRAND and MEGA open by the bet; gold raises the others at any.
      .ownRules = {{"levels", {0, 0, 0, 0, 60000, 150000}},
                   {"jackpotBets", {0, 0, 0, 0, 60000, 150000}},
                   {"jackpotsApart", true},
                   {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10051
