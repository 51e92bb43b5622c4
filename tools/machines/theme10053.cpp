#include "machine.h"

namespace Theme10053 {

Machine Content() {
  // These reels have no coins, and not the symbols that stay in free games: the gateway adds them itself. The gateway
  // only decides where coins land. The game chooses their values from this list.
  const std::vector<int> coins = {2002, 2003, 2005, 2008, 2010, 2015, 2020}, weights = {5, 5, 5, 4, 4, 2, 1};
  ordered_json standIns;
  for (const int wheel : {1001, 1011})
    standIns.push_back({{"wheelID", wheel}, {"symbolId", 2000}, {"symbolList", coins}, {"weightList", weights}});
  return {
      .name = "theme10053",
      .gameType = 1053,
      .scene = 1053,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {80, 250, 1000}},
                  {2, 4, {50, 200, 600}},
                  {3, 4, {40, 150, 500}},
                  {4, 5, {30, 100, 350}},
                  {5, 5, {20, 50, 150}},
                  {6, 5, {15, 40, 100}},
                  {7, 6, {15, 30, 80}},
                  {8, 6, {10, 20, 60}},
                  {9, 6, {5, 20, 60}}},
      .wilds = {1001},
      .scatters = {30},
      .wheels = {{1001, {{30, {2, 2, 1, 2, 2}}, {1001, {0, 1, 1, 1, 1}, 3}}},
                 {1011, {{30, {1, 1, 1, 1, 1}}, {1001, {0, 1, 1, 1, 1}, 3}}},
                 {.id = 1021, .lines = 0, .isCells = true},
                 {.id = 1031, .lines = 0, .isCells = true},
                 {.id = 1041, .rows = {3}, .reels = 3, .lines = 0, .isCells = true}},
      .lines = 50,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {3, 250}, {4, 1000}},
      .freeSpins = {{3, 8}, {4, 10}, {5, 15}},
      .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}, {"MG_win_linetobigwin", 1000}},
      .sounds = {{600,
                  {"th10053_basegame", "th10053_freegame_bgm", "th10053_respingame_bgm", "th10053_bonusgame_bgm",
                   "th10053_train_loop"}},
                 {1000, {"reel_stop", "th10053_win", "th10053_win_end", "th10053_nice_win", "th10053_nice_win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", standIns}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},  // empty: jackpots are won in the bonus, not on the reels
                   {"levels", {30000}},                       // the lowest bet that lights the lamps
                   {"jackpotBets", ordered_json::array()}}};
}

}  // namespace Theme10053
