#include "machine.h"

namespace Theme10034 {

// All paylines, in the order of their numbers on the server. A line's digits are its rows, from the first reel to the
// last.
static ordered_json NumberedLines() {
  constexpr const char* kLines[] = {"00000", "11111", "22222", "33333", "01210", "12321", "21012", "32123", "01110",
                                    "12221", "23332", "10001", "21112", "32223", "00122", "11233", "22100", "33211",
                                    "12101", "23212", "10121", "21232", "01010", "12121", "23232"};
  ordered_json rows = ordered_json::array();
  for (const int wheel : {1001, 1002})
    for (int number = 1; const std::string line : kLines) {
      std::vector<int> cells;
      for (const char row : line) cells.push_back(row - '0');
      rows.push_back({{"playID", 1034}, {"wheelID", wheel}, {"lineId", number++}, {"lineInfo", cells}});
    }
  return rows;
}

Machine Content() {
  // These reels have no boxes, because the gateway adds the boxes itself. All reels except the last one have scatters.
  const std::vector<Extra> base = {{2001, {2, 2, 1, 2, 0}}, {2002, {0, 0, 1, 0, 0}}, {1001, {0, 1, 1, 1, 1}, 2}};
  return {.name = "theme10034",
          .gameType = 1034,
          .scene = 1034,
          .reels = 5,
          .rows = 4,
          .plainFillers = true,
          .symbols = {{1, 4, {65, 210, 640}},
                      {2, 5, {65, 160, 480}},
                      {3, 5, {55, 130, 370}},
                      {4, 6, {26, 85, 265}},
                      {5, 7, {16, 40, 130}},
                      {6, 7, {16, 40, 130}},
                      {7, 7, {11, 32, 105}},
                      {8, 8, {5, 26, 85}},
                      {9, 8, {5, 26, 85}}},
          .wilds = {1001},
          .scatters = {2001},
          .wheels = {{1001, base}, {1002, base}, {.id = 1010, .lines = 0, .isCells = true}},
          .lines = 25,
          .jackpots = {{0, 10}, {1, 20}, {2, 50}, {3, 100}, {4, 1000}},
          .freeSpins = {{3, 8}, {4, 10}, {5, 12}},
          .times = {{"MG_ting_scatter", 1500},
                    {"MG_win_linetobigwin", 500},
                    {"FG_start_show", 1500},
                    {"FG_win_lin0", 300},
                    {"FG_win_lin1", 1500},
                    {"FG_win_lin2", 2400}},
          .sounds = {{600, {"th10034_basegame", "th10034_freegame", "th10034_respingame"}},
                     {1000, {"reel_stop", "th10034_win", "th10034_nice_win", "th10034_nice_win_end"}}},
          .ownConfig = {{"LineWinConfig", NumberedLines()}, {"SymbolReplaceConfig", ordered_json::array()}},
          // Empty: jackpots are won in respins, not on the reels.
          .ownRules = {{"jackpotWheels", ordered_json::array()},
                       {"levels", {10000, 10000, 30000, 60000, 150000}},
                       {"jackpotBets", {10000, 10000, 30000, 60000, 150000}}}};
}

}  // namespace Theme10034
