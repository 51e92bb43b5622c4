#include "machine.h"

namespace Theme10016 {

Machine Content() {
  // These reels have no coins or pots, because the gateway adds them itself. While no reel turns, the base game shows
  // one of three sets of reels.
  const std::vector<Extra> base = {{1001, {0, 1, 1, 1, 1}, 3}};
  return {
      .name = "theme10016",
      .gameType = 1016,
      .scene = 1016,
      .reels = 5,
      .rows = 4,
      .plainFillers = true,
      .symbols = {{1, 4, {25, 80, 310}},
                  {2, 4, {20, 60, 255}},
                  {3, 5, {20, 50, 205}},
                  {4, 5, {18, 50, 165}},
                  {5, 6, {16, 40, 155}},
                  {6, 6, {16, 40, 155}},
                  {7, 7, {12, 31, 100}},
                  {8, 7, {12, 31, 100}},
                  {9, 7, {12, 31, 100}}},
      .wilds = {1001},
      .wheels = {{1001, base}, {1002, base}, {1003, base}, {.id = 1010, .lines = 0, .isCells = true}},
      .lines = 60,
      .jackpots = {{1, 20}, {2, 100}, {4, 1000}},
      .times = {{"MG_ting_scatter", 1500}, {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10016_ngBgm", "th10016_cb", "th10016_respin"}},
                 {1000, {"reel_stop", "th10016_win", "th10016_win_end", "th10016_nice_win", "th10016_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},  // empty: jackpots are won in respins, not on the reels
                   {"levels", {10000, 30000, 60000}},
                   {"jackpotBets", {10000, 30000, 60000}}}};
}

}  // namespace Theme10016
