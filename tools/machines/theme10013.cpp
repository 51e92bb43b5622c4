#include "machine.h"

namespace Theme10013 {

Machine Content() {
  return {
      .name = "theme10013",
      .gameType = 1013,
      .scene = 1013,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 2, {22, 55, 220}},
                  {2, 2, {18, 40, 160}},
                  {3, 3, {12, 32, 110}},
                  {4, 3, {10, 25, 80}},
                  {5, 4, {5, 12, 35}},
                  {6, 5, {4, 10, 26}},
                  {7, 8, {2, 6, 16}},
                  {8, 9, {2, 5, 13}},
                  {9, 10, {2, 4, 10}}},
      .wilds = {1001, 1002, 1003, 1005, 1010},
      .scatters = {},
      .wheels = {{1001, {{1001, {0, 1, 1, 1, 1}}}}, {1011, {}}},
      .lines = 0,
      .baseBets = 20,
      // Number of free spins, by the number of steps that a spin brings.
      .freeSpins = {{5, 7}, {6, 10}, {7, 15}, {8, 25}, {9, 50}},
      .times = {{"MG_win_linetobigwin", 2333}},
      .sounds = {{600, {"th10013_basegame_bgm", "th10013_freegame_bgm", "th10013_wheel_bgm"}},
                 {1000, {"reel_stop", "th10013_win", "th10013_win_ice", "th10013_nice_win", "th10013_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()},
                    {"LineWinConfig", ordered_json::array()},
                    {"JpMultipleConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10013
