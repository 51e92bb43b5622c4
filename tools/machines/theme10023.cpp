#include "machine.h"

namespace Theme10023 {

Machine Content() {
  return {
      .name = "theme10023",
      .gameType = 1023,
      .scene = 1023,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {60, 130, 350}},
                  {2, 4, {40, 90, 220}},
                  {3, 4, {25, 60, 150}},
                  {4, 5, {20, 50, 120}},
                  {5, 5, {10, 25, 60}},
                  {6, 5, {10, 25, 60}},
                  {7, 5, {8, 20, 50}},
                  {8, 6, {8, 20, 50}},
                  {9, 6, {8, 20, 50}}},
      .wilds = {1001, 1006, 1007, 1008},
      .wheels = {{1001,
                  {{1001, {0, 1, 1, 1, 0}},
                   {2001, {2, 2, 1, 1, 0}},
                   {2002, {0, 0, 0, 0, 1}},
                   {2003, {0, 0, 0, 0, 1}},
                   {2004, {0, 0, 0, 0, 1}}}},
                 {1011, {}},
                 {1002, {{1001, {0, 1, 1, 1, 0}}, {2001, {2, 2, 1, 1, 0}}}}},
      .lines = 30,
      .times = {{"FG_start_show", 1000},
                {"MG_win_linetobigwin", 1000},
                {"FG_win_lin0", 300},
                {"FG_win_lin1", 1500},
                {"FG_win_lin2", 2500}},
      .sounds = {{600, {"th10023_basegame", "th10023_freegame"}},
                 {1000, {"reel_stop", "th10023_win", "th10023_win_end", "th10023_nice_win", "th10023_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"JpMultipleConfig", ordered_json::array()}}};
}

}  // namespace Theme10023
