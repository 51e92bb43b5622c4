#include "machine.h"

namespace Theme10030 {

Machine Content() {
  const std::vector<Extra> base = {{2001, {2, 2, 2, 2, 2}},
                                   {3000, {3, 3, 2, 2, 2}},
                                   {4001, {2, 2, 2, 2, 2}, 2},
                                   {1001, {0, 2, 2, 2, 2}},
                                   {4002, {0, 1, 1, 1, 0}}};
  std::vector<Extra> free = base, super = base;
  free[3] = {1001, {0, 3, 3, 3, 3}};
  super[3] = {1001, {0, 6, 6, 6, 6}};
  Machine machine = {
      .name = "theme10030",
      .gameType = 1030,
      .scene = 1030,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {60, 250, 1000}},
                  {2, 4, {40, 150, 500}},
                  {3, 4, {40, 120, 400}},
                  {4, 5, {25, 80, 250}},
                  {5, 5, {25, 80, 250}},
                  {6, 6, {15, 50, 150}},
                  {7, 6, {15, 50, 150}},
                  {8, 7, {10, 30, 100}},
                  {9, 7, {10, 30, 100}},
                  {10, 7, {10, 25, 80}}},
      .wilds = {1001, 4002},
      .scatters = {2001},
      .wheels = {{1001, base}, {1011, free}, {.id = 1012, .extras = super, .lines = 0}},
      .lines = 30,
      .jackpots = {{0, 10},
                   {1, 20},
                   {2, 50},
                   {3, 200},
                   {4, 1000},
                   {5, 12, true},
                   {7, 25, true},
                   {8, 60, true},
                   {9, 250, true},
                   {10, 8, true}},
      .freeSpins = {{3, 10}, {4, 20}, {5, 50}},
      .times = {{"MG_ting_scatter", 1500},
                {"MG_win_bonus", 4000},
                {"MG_win_linetobigwin", 500},
                {"MG_scatter_enter", 2000},
                {"FG_endlin0_show", 500},
                {"FG_endlin1_show", 1500}},
      .sounds = {{600, {"th10030_basegame", "th10030_freegame_bg", "th10030_bonusgame_bg"}},
                 {1000, {"reel_stop", "th10030_win", "th10030_win_end", "th10030_nice_win", "th10030_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   {"jackpotsApart", true},
                   {"levels", {30000}},
                   {"jackpotBets", ordered_json::array()}}};
  // Adds the reels of the small slot machines. There is one machine for each column.
  for (int column = 0; column < 5; ++column)
    machine.wheels.push_back({.id = 1021 + column,
                              .extras = {{2, {2, 2, 2}},
                                         {11, {4, 4, 4}},
                                         {12, {4, 4, 4}},
                                         {13, {5, 5, 5}},
                                         {14, {4, 4, 4}},
                                         {15, {3, 3, 3}},
                                         {1002, {1, 1, 1}},
                                         {1003, {1, 1, 1}},
                                         {1004, {1, 1, 1}},
                                         {1005, {1, 1, 1}}},
                              .rows = {3},
                              .reels = 3,
                              .lines = 0,
                              .hasOnlyExtras = true});
  return machine;
}

}  // namespace Theme10030
