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
      .symbols = {{1, 3, {25, 100, 400}},
                  {2, 3, {20, 75, 300}},
                  {3, 4, {15, 50, 200}},
                  {4, 4, {12, 40, 150}},
                  {5, 5, {10, 30, 100}},
                  {6, 6, {5, 15, 50}},
                  {7, 6, {5, 15, 45}},
                  {8, 7, {4, 12, 40}},
                  {9, 7, {4, 12, 35}},
                  {10, 8, {3, 10, 30}},
                  {11, 8, {3, 10, 25}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{1001, {{2001, {2, 2, 2, 2, 2}}, {1001, {0, 4, 4, 4, 4}}}},
                 {.id = 1011, .extras = {{1001, {0, 2, 2, 2, 2}}}, .rows = {4}},
                 {.id = 1021, .extras = gems, .rows = {8}, .isApart = true}},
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
                   {"jackpotWheels", ordered_json::array()}}};  // they are won in the gifts only
}

}  // namespace Theme10029
