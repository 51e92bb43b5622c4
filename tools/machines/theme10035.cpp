#include "machine.h"

namespace Theme10035 {

Machine Content() {
  constexpr int kStandIn = 20;
  // These reels have no scatters, because the gateway adds the scatters itself. Further boards, whose reels are in
  // `further`, only have lions, wilds and grass.
  const std::vector<Extra> lions = {
      {1, {6, 0, 0, 0, 0}, 2}, {1001, {0, 2, 2, 2, 2}}, {1002, {0, 1, 1, 1, 1}}, {1003, {0, 1, 0, 1, 0}}};
  const std::vector<Extra> further = {{13, {20, 20, 20, 20, 20}}, {1, {6, 6, 6, 6, 6}}, {1001, {0, 2, 2, 2, 2}}};
  return {
      .name = "theme10035",
      .gameType = 1035,
      .scene = 1035,
      .reels = 5,
      .rows = 4,
      .plainFillers = true,
      .symbols = {{2, 5, {21, 60, 205}},
                  {3, 5, {17, 45, 165}},
                  {4, 5, {14, 34, 135}},
                  {5, 6, {12, 31, 120}},
                  {6, 6, {10, 25, 95}},
                  {7, 7, {6, 15, 55}},
                  {8, 7, {6, 16, 60}},
                  {9, 7, {5, 14, 50}},
                  {10, 8, {4, 9, 32}},
                  {11, 8, {4, 9, 32}},
                  {12, 8, {3, 9, 33}}},
      .wilds = {1001, 1002, 1003, 1005, 1010},
      .scatters = {},
      .wheels = {{.id = 1001, .extras = {{1001, {0, 2, 2, 2, 0}}, {1002, {0, 1, 0, 1, 0}}}, .standIns = {kStandIn}},
                 {1011, lions},
                 {.id = 1021, .extras = further, .hasOnlyExtras = true}},
      .lines = 0,
      .baseBets = 50,
      .jackpots = {{4, 500}},
      .times = {{"MG_ting_scatter", 1200},
                {"MG_win_bonus", 2000},
                {"MG_win_linetobigwin", 1000},
                {"MG_scatter_enter", 1800},
                {"FG_endlin0_show", 500},
                {"FG_endlin1_show", 1600}},
      .sounds = {{600, {"th10035_basegame", "th10035_freegame_bgm", "th10035_wheel_bgm"}},
                 {1000, {"reel_stop", "th10035_win", "th10035_win_end", "th10035_nice_win", "th10035_nicewin_end"}}},
      // While the reels turn, the game shows other symbols where a reel has kStandIn: mangos and flowers, and on the
      // fourth reel also the prizes for two mangos.
      .ownConfig = {{"SymbolReplaceConfig",
                     {{{"wheelID", 1001},
                       {"symbolId", kStandIn},
                       {"symbolList", {3000, 3001, 3002, 3003, 3004}},
                       {"weightList", {4, 1, 1, 1, 1}}},
                      {{"wheelID", 1002},
                       {"symbolId", kStandIn},
                       {"symbolList", {3001, 3002, 3003, 3004, 3006}},
                       {"weightList", {1, 1, 1, 1, 2}}}}}},
      .ownRules = {{"levels", {30000, 60000}},
                   {"jackpotBets", {60000}},
                   // Empty: the jackpot is won on the wheel, not on the reels.
                   {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10035
