#include "machine.h"

namespace Theme10045 {

Machine Content() {
  const auto with = [](std::vector<Extra> extras) {
    for (const int keeper : {31, 32, 33}) extras.push_back({keeper, {1, 1, 1, 1, 1}});
    return extras;
  };
  return {
      .name = "theme10045",
      .gameType = 1045,
      .scene = 1045,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {11, 40, 150}},
                  {2, 3, {10, 32, 120}},
                  {3, 4, {8, 24, 80}},
                  {4, 4, {6, 18, 60}},
                  {5, 4, {5, 12, 50}},
                  {6, 5, {4, 8, 30}},
                  {7, 5, {3, 8, 25}},
                  {8, 5, {3, 6, 20}},
                  {9, 5, {2, 6, 20}},
                  {10, 6, {2, 5, 15}},
                  {11, 6, {2, 5, 15}}},
      .wilds = {1001},
      .wheels = {{1001, with({{1001, {0, 2, 2, 2, 0}}})}, {.id = 1010, .isCells = true}},
      .lines = 0,
      .baseBets = 5,
      .jackpots = {{0, 10, true}, {1, 20, true}, {2, 100}, {4, 1000}},
      .times = {{"MG_ting_scatter", 1500}},
      .sounds = {{600, {"th10045_basegame", "th10045_freegame_bgm"}},
                 {1000, {"reel_stop", "th10045_win", "th10045_win_end", "th10045_nice_win", "th10045_nice win_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {
          {"jackpotWheels", ordered_json::array()}, {"levels", {60000}}, {"jackpotBets", ordered_json::array()}}};
}

}  // namespace Theme10045
