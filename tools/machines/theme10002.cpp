#include "machine.h"

namespace Theme10002 {

namespace {

// Returns the steps of the map. They are houses, and steps between them that may bring a skill. The number of a step is
// its skill's number.
ordered_json MapNodes() {
  constexpr int kHouse = 0;
  ordered_json nodes;
  int step = 0;
  for (const int skill : {1, 3, kHouse, 1, 3, 4, kHouse, 2, 3, 5, 6, kHouse, 2, 3, 5, 6, 7, kHouse})
    nodes.push_back({{"step", ++step}, {"superNode", int(skill == kHouse)}, {"tagType", skill}});
  return nodes;
}

}  // namespace

Machine Content() {
  return {.name = "theme10002",
          .gameType = 1002,
          .scene = 1002,
          .reels = 5,
          .rows = 3,
          .plainFillers = true,
          .symbols = {{1, 4, {40, 160, 800}},
                      {2, 4, {30, 120, 500}},
                      {3, 5, {25, 90, 350}},
                      {4, 5, {20, 70, 250}},
                      {5, 5, {16, 50, 200}},
                      {6, 6, {10, 35, 130}},
                      {7, 6, {10, 30, 100}},
                      {8, 6, {9, 27, 100}},
                      {9, 7, {9, 25, 95}},
                      {10, 7, {9, 24, 90}},
                      {11, 7, {9, 24, 90}}},
          .wilds = {1001, 1002, 1003, 1004, 1005},
          .scatters = {2001},
          .wheels = {{2001, {{2001, {5, 5, 5, 0, 0}}, {1001, {0, 6, 6, 6, 6}}}},
                     {2011, {{2001, {2, 0, 0, 0, 0}}, {1001, {0, 2, 1, 2, 2}}}},
                     {2021, {{2001, {1, 0, 0, 0, 0}}, {1001, {0, 0, 1, 0, 0}}}}},
          .lines = 50,
          .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
          .freeSpins = {{3, 8}},
          .times = {{"MG_ting_scatter", 1200},
                    {"MG_scatter_enter", 2000},
                    {"FG_start_change", 800},
                    {"SFG_start_delay", 500},
                    {"bigWin_Nice", 500},
                    {"bigWin_big", 2000}},
          .sounds = {{600, {"th10002_base_bgm", "th10002_free_bgm", "th10002_mapfree_bgm", "th10002_wheel_bgm"}},
                     {1000, {"reel_stop", "th10002_win1", "th10002_win1end", "th10002_win2", "th10002_win2end"}}},
          .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"MapNodeInfo", MapNodes()}},
          // `levels` are the lowest bets that open Mini, Minor, the map's meter, Major and Grand.
          .ownRules = {{"levels", {10000, 30000, 30000, 60000, 150000}},
                       {"jackpotBets", {10000, 30000, 60000, 150000}},
                       {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10002
