#include "machine.h"

namespace Theme10055 {

// Returns the coins that crackers can contain. If a cracker starts no bonus, it shows a random one of them.
static ordered_json CoinsInCrackers() {
  ordered_json rows = ordered_json::array();
  for (int colour = 0; colour < 3; ++colour) {
    std::vector<int> symbols;
    for (const int tenths : {3, 5, 8, 10, 15, 20}) symbols.push_back(6000 + colour * 1000 + tenths);
    rows.push_back({{"wheelID", 1001},
                    {"symbolId", 31 + colour},
                    {"symbolList", symbols},
                    {"weightList", {20, 30, 20, 20, 8, 2}}});
  }
  return rows;
}

Machine Content() {
  std::vector<Extra> extras = {{1001, {0, 2, 2, 2, 2}}};
  for (const int cracker : {31, 32, 33}) extras.push_back({cracker, {1, 1, 1, 1, 1}});
  return {
      .name = "theme10055",
      .gameType = 1055,
      .scene = 1055,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{0, 3, {100, 400, 2000}},
                  {1, 3, {80, 300, 1200}},
                  {2, 3, {60, 200, 800}},
                  {3, 4, {50, 160, 600}},
                  {4, 4, {40, 120, 400}},
                  {5, 5, {30, 90, 300}},
                  {6, 5, {25, 60, 200}},
                  {7, 5, {20, 50, 160}},
                  {8, 6, {15, 40, 120}},
                  {9, 6, {12, 30, 100}},
                  {10, 6, {12, 30, 100}}},
      .wilds = {1001},
      .wheels = {{1001, extras}, {.id = 1021, .lines = 0, .isCells = true}},
      .lines = 50,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .times = {{"MG_win_bonus", 2500}, {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10055_basegame", "th10055_bonusgame", "th10055_superBonusgame"}},
                 {1000, {"reel_stop", "th10055_win", "th10055_win_end", "th10055_nice_win", "th10055_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", CoinsInCrackers()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},  // empty: jackpots are won in the bonus, not on the reels
                   {"levels", {30000}},
                   {"jackpotBets", ordered_json::array()}}};
}

}  // namespace Theme10055
