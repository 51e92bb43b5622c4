#include "machine.h"

namespace Theme10068 {

Machine Content() {
  // Genies (2001 to 2003) fly into their lamps, from any reel.
  const std::vector<Extra> genies = {
      {2001, {1, 1, 1, 1, 1}}, {2002, {1, 1, 1, 1, 1}}, {2003, {1, 1, 1, 1, 1}}, {1001, {0, 3, 3, 3, 3}}};
  return {
      .name = "theme10068",
      .gameType = 1068,
      .scene = 168,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{0, 4, {80, 300, 1200}},
                  {1, 4, {60, 220, 800}},
                  {2, 4, {50, 180, 600}},
                  {3, 4, {40, 140, 450}},
                  {4, 5, {30, 100, 300}},
                  {5, 5, {25, 70, 200}},
                  {6, 5, {25, 70, 200}},
                  {7, 5, {20, 50, 150}},
                  {8, 6, {20, 50, 150}},
                  {9, 6, {15, 40, 120}},
                  {10, 6, {15, 40, 120}}},
      .wilds = {1001},
      .wheels = {{1001, genies},
                 {.id = 1021, .rows = {6}, .lines = 0, .isCells = true},
                 {.id = 1022, .rows = {3}, .lines = 0, .isCells = true}},
      .lines = 50,
      .jackpots = {{0, 10}, {1, 20}, {2, 50}, {4, 100}, {6, 1000}},
      .times = {{"MG_ting_scatter", 1200}},
      .sounds = {{600, {"th10068_basegame", "th10068_freegame_bgm", "th10068_featuregame_bgm"}},
                 {1000, {"reel_stop", "th10068_win", "th10068_win_end", "th10068_nice_win", "th10068_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      // The third of the `levels` is the lowest bet that fills the meter. The others are the lowest bets for the
      // jackpots.
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   {"jackpotBets", {10000, 30000, 60000, 150000, 300000}},
                   {"levels", {10000, 30000, 60000, 60000, 150000, 300000}}}};
}

}  // namespace Theme10068
