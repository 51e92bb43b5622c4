#include "machine.h"

namespace Theme10056 {

Machine Content() {
  // Symbols 30, 31 and 32 are rosettes in three colours.
  const std::vector<Extra> base = {
      {30, {2, 3, 3, 2, 3}}, {31, {1, 0, 1, 0, 1}}, {32, {0, 1, 0, 1, 0}}, {1001, {0, 3, 3, 3, 3}}};
  const std::vector<Extra> free = {{30, {1, 1, 1, 1, 1}}, {1001, {0, 3, 3, 3, 3}}, {1002, {0, 1, 1, 1, 1}}};
  const std::vector<Symbol> symbols = {{1, 4, {50, 200, 1000}}, {2, 4, {40, 150, 600}}, {3, 5, {30, 120, 400}},
                                       {4, 5, {25, 80, 300}},   {5, 6, {20, 60, 250}},  {6, 6, {20, 50, 150}},
                                       {7, 6, {20, 50, 150}},   {8, 7, {12, 35, 120}},  {9, 7, {12, 35, 120}},
                                       {10, 8, {14, 28, 80}},   {11, 8, {14, 28, 80}}};
  // The texts in the pay table. Cards that pay the same share a row, so the second one is left out. Rosettes pay whole
  // bets, for 5, 4, 3 and 2 reels.
  ordered_json payTable = ordered_json::array();
  for (const Symbol& symbol : symbols)
    for (auto pay = symbol.pays.rbegin(); pay != symbol.pays.rend(); ++pay)
      if (symbol.id <= 6 || symbol.id == 8 || symbol.id == 10) payTable.push_back({{"mul", std::to_string(*pay)}});
  for (const char* const times : {"25", "5", "2", "1"}) payTable.push_back({{"mul", times}});
  return {.name = "theme10056",
          .gameType = 1056,
          .scene = 1056,
          .reels = 5,
          .rows = 3,
          .plainFillers = true,
          .symbols = symbols,
          .wilds = {1001, 1002},
          .scatters = {30, 31, 32},
          .wheels = {{1001, base}, {.id = 1011, .extras = free, .rows = {10}, .lines = 0}},
          .lines = 50,
          .jackpots = {{0, 10, true}, {1, 20, true}, {2, 100}, {4, 500}, {5, 2000}},
          .times = {{"MG_ting_scatter", 1500},
                    {"MG_win_bonus", 2000},
                    {"MG_win_linetobigwin", 500},
                    {"MG_scatter_enter", 2000}},
          .sounds = {{600, {"th10056_basegame", "th10056_freegame", "th10056_bonusgame_bgm", "th10056_pickgame_bgm"}},
                     {1000, {"reel_stop", "th10056_win", "th10056_nice_win", "th10056_nice_win_end"}}},
          .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"PayTableMultiple", payTable}},
          .ownRules = {{"levels", {60000}},
                       {"jackpotBets", {0, 0, 0, 60000, 60000}},
                       // Empty: jackpots are won when the player picks, not on the reels.
                       {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10056
