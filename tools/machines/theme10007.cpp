#include "machine.h"

namespace Theme10007 {

Machine Content() {
  // These reels have no fish and no credits, and the last reel has no fishing line. The gateway adds these symbols
  // itself.
  const std::vector<Extra> wilds = {{1001, {0, 3, 4, 3, 0}}};
  // What symbols are worth: fish in bets, and credits in 200ths of a bet.
  ordered_json worth = ordered_json::array();
  for (const auto& [id, multiple] : {std::pair{2001, 1},
                                     {2002, 2},
                                     {2003, 5},
                                     {2004, 8},
                                     {2005, 10},
                                     {2006, 20},
                                     {2007, 30},
                                     {2008, 50},
                                     {2018, 1},
                                     {2019, 2},
                                     {2020, 3},
                                     {2021, 4},
                                     {2022, 6}})
    worth.push_back({{"ID", id}, {"multiple", multiple}});
  return {.name = "theme10007",
          .gameType = 1007,
          .scene = 1007,
          .reels = 5,
          .rows = 4,
          .plainFillers = true,
          .symbols = {{1, 3, {50, 180, 700}},
                      {2, 4, {40, 120, 450}},
                      {3, 4, {30, 90, 300}},
                      {4, 4, {25, 70, 220}},
                      {5, 5, {20, 50, 160}},
                      {6, 5, {12, 35, 100}},
                      {7, 5, {12, 30, 90}},
                      {8, 6, {10, 25, 70}},
                      {9, 6, {10, 25, 70}},
                      {10, 6, {6, 20, 50}}},
          .wilds = {1001, 2017},
          .wheels = {{2001, wilds},
                     {2011, {{1001, {0, 4, 4, 4, 0}}}},
                     {.id = 2021,
                      .extras = {{0, {9, 9, 9, 9, 9}},
                                 {2023, {5, 5, 5, 5, 5}},
                                 {2024, {4, 4, 4, 4, 4}},
                                 {2025, {3, 3, 3, 3, 3}},
                                 {2026, {2, 2, 2, 2, 2}}},
                      .lines = 0,
                      .hasOnlyExtras = true}},
          .lines = 30,
          .jackpots = {{1, 20}, {2, 50}, {3, 100}, {4, 1000}},
          .times = {{"bigWin_Nice", 1000}, {"bigWin_big", 2500}, {"Map_Transition", 1000}, {"respin_wait", 600}},
          .sounds = {{600, {"th10007_basegame_bgm", "th10007_freegame_bgm", "th10007_bonusgame_bgm"}},
                     {1000, {"reel_stop", "th10007_win", "th10007_win_end", "th10007_nice_win"}}},
          .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"FishMultInfo", worth}},
          .ownRules = {{"levels", ordered_json::array()},  // empty: everything is open at the lowest bet
                       {"jackpotBets", {0, 0, 0, 0}},
                       {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10007
