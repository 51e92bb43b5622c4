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
      .symbols = {{1, 3, {60, 230, 870}},
                  {2, 3, {50, 175, 580}},
                  {3, 4, {39, 120, 430}},
                  {4, 4, {29, 85, 290}},
                  {5, 4, {24, 70, 215}},
                  {6, 5, {14, 45, 145}},
                  {7, 5, {14, 39, 120}},
                  {8, 5, {12, 29, 105}},
                  {9, 5, {10, 27, 85}},
                  {10, 6, {8, 21, 70}}},
      .wilds = {1001, 1002},
      .wheels = {{1001, {{1001, {0, 1, 2, 1, 1}}, {40, {2, 2, 2, 2, 2}, 3}}},
                 {1011, {{1001, {0, 2, 3, 2, 2}}, {40, {2, 2, 2, 2, 2}, 3}}}},
      .lines = 25,
      .jackpots = {{0, 5, true}, {1, 10, true}, {2, 20, true}, {3, 50, true}, {4, 200}, {5, 1000}},
      .times = {{"MG_win_bonus", 3000},
                {"MG_win_linetobigwin", 3000},
                {"FG_endlin0_show", 500},
                {"FG_endlin1_show", 1000}},
      .sounds = {{600, {"th10051_basegame", "th10051_freegame_bgm", "th10051_wheelgame_bgm"}},
                 {1000, {"reel_stop", "th10051_win", "th10051_win_end", "th10051_nice_win", "th10051_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      // Only GRAND and MEGA need a higher bet. The other jackpots are open at all bets, and gold symbols raise them.
      .ownRules = {{"levels", {0, 0, 0, 0, 60000, 150000}},
                   {"jackpotBets", {0, 0, 0, 0, 60000, 150000}},
                   {"jackpotsApart", true},
                   {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10051
