#include "machine.h"

namespace Theme10039 {

Machine Content() {
  // Clovers that multiply are only on the fourth reel, and clovers with a jackpot only on the fifth. These reels seldom
  // show five bags or more, so the gateway adds bags itself if it wants that result.
  std::vector<Extra> base = {{1001, {0, 2, 3, 1, 2}}, {2001, {5, 0, 5, 0, 5}}, {4000, {1, 1, 1, 1, 1}}};
  for (const int clover : {1002, 1003, 1004, 1005, 1006, 1007, 1008})
    base.push_back({clover, {0, 0, 0, clover < 1004, 0}});
  for (const int clover : {3001, 3002, 3003, 3004, 3005}) base.push_back({clover, {0, 0, 0, 0, 1}});
  std::vector<Extra> free = base;
  free[0] = {1001, {0, 4, 5, 2, 3}};
  free.erase(free.begin() + 1);  // free games have no scatters, so they can't be retriggered
  return {
      .name = "theme10039",
      .gameType = 1039,
      .scene = 1039,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 4, {90, 280, 900}},
                  {2, 5, {65, 200, 600}},
                  {3, 6, {45, 140, 400}},
                  {4, 7, {35, 100, 300}},
                  {5, 8, {16, 60, 200}},
                  {6, 8, {12, 52, 170}},
                  {7, 9, {8, 45, 145}},
                  {8, 9, {6, 38, 120}},
                  {9, 10, {5, 30, 90}}},
      .wilds = {1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008, 3001, 3002, 3003, 3004, 3005},
      .scatters = {2001},
      .wheels = {{1001, base}, {1002, free}},
      .lines = 9,
      .jackpots = {{0, 10}, {1, 30}, {2, 200}, {3, 500}, {4, 1000}},
      .freeSpins = {{3, 8}},
      .times = {{"MG_ting_scatter", 1700}},
      .sounds = {{600, {"th10039_basegame", "th10039_freegame"}},
                 {1000, {"reel_stop", "th10039_win", "th10039_win_end", "th10039_nice_win", "th10039_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", {1001, 1002}}, {"jackpotsApart", true}}};
}

}  // namespace Theme10039
