#include "machine.h"

namespace Theme10015 {

Machine Content() {
  // Only the middle reel has wilds that multiply (1002, 1003 and 1005). So a payline has at most one of them.
  const std::vector<Extra> base = {{21, {1, 1, 1, 1, 1}},   {22, {1, 1, 1, 1, 1}},   {23, {1, 1, 1, 1, 1}},
                                   {1001, {0, 2, 0, 2, 2}}, {1002, {0, 0, 2, 0, 0}}, {1003, {0, 0, 1, 0, 0}},
                                   {1005, {0, 0, 1, 0, 0}}};
  const auto small = [](int id) { return Wheel{.id = id, .lines = 0, .isCells = true}; };
  return {
      .name = "theme10015",
      .gameType = 1015,
      .scene = 1015,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{0, 3, {50, 200, 1000}},
                  {1, 3, {40, 150, 600}},
                  {2, 4, {30, 100, 400}},
                  {3, 4, {25, 80, 300}},
                  {4, 4, {20, 60, 200}},
                  {5, 5, {15, 40, 150}},
                  {6, 5, {10, 30, 100}},
                  {7, 5, {10, 25, 80}},
                  {8, 6, {6, 20, 60}},
                  {9, 6, {6, 15, 50}},
                  {10, 6, {6, 15, 50}}},
      .wilds = {1001, 1002, 1003, 1005},
      .wheels = {{1001, base}, small(1021), small(1022), small(1023)},
      .lines = 25,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .times = {{"MG_win_bonus", 2300}, {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10015_base_bgm", "th10015_free_bgm"}},
                 {1000, {"reel_stop", "th10015_win", "th10015_win_end", "th10015_nice_win", "th10015_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},  // empty: jackpots are won in the bonus, not on the reels
                   {"levels", {10000, 30000, 60000, 150000}},
                   {"jackpotBets", {10000, 30000, 60000, 150000}}}};
}

}  // namespace Theme10015
