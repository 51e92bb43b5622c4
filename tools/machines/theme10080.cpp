#include "machine.h"

namespace Theme10080 {

Machine Content() {
  // The machine's reels have no bonus symbols, because the gateway adds them itself.
  return {
      .name = "theme10080",
      .gameType = 1080,
      .scene = 1080,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {80, 250, 1000}},
                  {2, 4, {50, 200, 600}},
                  {3, 4, {40, 150, 500}},
                  {4, 5, {30, 100, 350}},
                  {5, 5, {22, 60, 180}},
                  {6, 5, {15, 45, 120}},
                  {7, 6, {15, 35, 90}},
                  {8, 6, {10, 25, 70}},
                  {9, 6, {8, 25, 70}}},
      .wilds = {1001},
      .scatters = {20},
      .wheels = {{1001, {{20, {2, 2, 2, 2, 2}}, {1001, {0, 1, 1, 1, 1}, 3}}},
                 {1011, {{20, {1, 1, 1, 1, 1}}, {1001, {1, 2, 3, 3, 2}, 3}}},
                 {1012, {{20, {1, 1, 1, 1, 1}}, {1001, {2, 4, 4, 4, 4}, 3}}},
                 {.id = 1021, .lines = 0, .isCells = true},
                 {.id = 1022, .lines = 0, .isCells = true},
                 {.id = 1023, .rows = {3}, .reels = 7, .lines = 0, .isCells = true},
                 {.id = 1024, .rows = {3}, .reels = 7, .lines = 0, .isCells = true},
                 {.id = 1031, .lines = 0}},
      .lines = 50,
      .jackpots = {{0, 10, true}, {1, 25, true}, {2, 100}, {3, 1000}},
      .freeSpins = {{3, 8}, {4, 12}, {5, 20}},
      .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}, {"MG_win_linetobigwin", 1000}},
      .sounds = {{600,
                  {"th10080_basegame", "th10080_freegame_bgm", "th10080_respingame_bgm", "th10080_respin_collection"}},
                 {1000, {"reel_stop", "th10080_win", "th10080_win_end", "th10080_nice_win", "th10080_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"levels", {60000, 150000, 300000}},  // the lowest bets that open MAJOR, the lamps and GRAND
                   {"jackpotBets", {0, 0, 60000, 300000}},
                   {"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won by trains, not on the reels
}

}  // namespace Theme10080
