#include "machine.h"

namespace Theme10029 {

Machine Content() {
  const std::vector<Extra> gems = {{16, {12}}, {17, {10}}, {18, {8}}, {19, {5}}};
  return {
      .name = "theme10029",
      .gameType = 1029,
      .scene = 1029,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {27, 110, 430}},
                  {2, 3, {22, 80, 325}},
                  {3, 4, {16, 55, 215}},
                  {4, 4, {13, 45, 160}},
                  {5, 5, {11, 32, 110}},
                  {6, 6, {5, 16, 55}},
                  {7, 6, {5, 16, 50}},
                  {8, 7, {4, 13, 45}},
                  {9, 7, {4, 13, 38}},
                  {10, 8, {3, 11, 32}},
                  {11, 8, {3, 11, 27}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{1001, {{2001, {2, 2, 2, 2, 2}}, {1001, {0, 4, 4, 4, 4}}}},
                 {.id = 1011, .extras = {{1001, {0, 2, 2, 2, 2}}}, .rows = {4}},
                 {.id = 1021, .extras = gems, .rows = {8}, .hasOnlyExtras = true}},
      .lines = 0,
      .baseBets = 20,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .times = {{"MG_ting_scatter", 1500},
                {"MG_win_bonus", 3000},
                {"MG_scatter_enter", 2000},
                {"MG_win_linetobigwin", 2333}},
      .sounds = {{600,
                  {"th10029_basegan_bgm", "th10029_freegame_bgm", "th10029_bonusgame_bgm", "th10029_pickgame_bgm"}},
                 {1000, {"reel_stop", "th10029_win", "th10029_win_end", "th10029_nice_win", "th10029_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"LineWinConfig", ordered_json::array()}},
      .ownRules = {{"levels", {10000, 30000, 60000, 150000}},
                   {"jackpotBets", {10000, 30000, 60000, 150000}},
                   {"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won from gifts, not on the reels
}

}  // namespace Theme10029
