#include "machine.h"

namespace Theme10032 {

Machine Content() {
  // Hearts (3001) stay on the board when they have landed. If a full column contains a burning heart (3000), it starts
  // the bonus.
  const std::vector<Extra> base = {
      {2001, {2, 2, 2, 1, 1}}, {3001, {4, 4, 4, 4, 4}}, {3000, {1, 1, 1, 1, 1}}, {1001, {0, 2, 2, 2, 2}}};
  const std::vector<Extra> free = {{3001, {6, 6, 6, 6, 6}}, {1001, {0, 3, 3, 3, 3}}};
  const std::vector<std::size_t> rows = {4, 4, 6, 6, 8};
  return {
      .name = "theme10032",
      .gameType = 1032,
      .scene = 1032,
      .reels = 5,
      .rows = 8,
      .plainFillers = true,
      .symbols = {{1, 5, {20, 60, 250}},
                  {2, 6, {15, 45, 150}},
                  {3, 7, {12, 35, 100}},
                  {4, 8, {10, 25, 80}},
                  {5, 10, {6, 20, 55}},
                  {6, 10, {6, 20, 55}},
                  {7, 11, {5, 12, 40}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{.id = 1001, .extras = base, .rows = rows, .lines = 0},
                 {.id = 1002, .extras = free, .rows = rows, .lines = 0},
                 {.id = 1010, .rows = {8}, .lines = 0, .isCells = true}},
      .lines = 0,
      .baseBets = 100,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .freeSpins = {{3, 10}, {4, 15}, {5, 20}},
      .times = {{"MG_ting_scatter", 1500},
                {"MG_win_linetobigwin", 500},
                {"FG_start_show", 1500},
                {"FG_win_lin0", 300},
                {"FG_win_lin1", 1500},
                {"FG_win_lin2", 2400}},
      .sounds = {{600, {"th10032_basegame", "th10032_freegame", "th10032_respingame"}},
                 {1000, {"reel_stop", "th10032_win", "th10032_win_end", "th10032_nice_win", "th10032_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()}, {"jackpotsApart", true}}};
}

}  // namespace Theme10032
