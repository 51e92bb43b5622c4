#include "machine.h"

namespace Theme10038 {

Machine Content() {
  const auto with = [](int houses, int hats, int wilds) {
    return std::vector<Extra>{
        {2001, std::vector(5, houses)}, {2011, std::vector(5, hats)}, {1001, {0, wilds, wilds, wilds, 0}}};
  };
  return {
      .name = "theme10038",
      .gameType = 1038,
      .scene = 1038,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {12, 40, 180}},
                  {2, 3, {10, 30, 120}},
                  {3, 4, {8, 24, 90}},
                  {4, 4, {6, 18, 75}},
                  {5, 4, {4, 12, 50}},
                  {6, 5, {3, 8, 30}},
                  {7, 5, {3, 7, 25}},
                  {8, 5, {2, 6, 20}},
                  {9, 5, {2, 5, 15}},
                  {10, 6, {1, 4, 12}},
                  {11, 6, {1, 4, 12}}},
      .wilds = {1001},
      .scatters = {2001},
      .wheels = {{1001, with(2, 3, 2)}, {1002, with(1, 6, 2)}, {.id = 1010, .extras = with(1, 4, 1), .rows = {4}}},
      .lines = 0,
      .baseBets = 5,
      .jackpots = {{0, 10, true}, {1, 20, true}, {3, 50}, {6, 300}},
      .times = {{"MG_ting_scatter", 1000}},
      .sounds = {{600, {"th10038_basegame", "th10038_freegame_bgm", "th10038_mansion_bgm", "th10038_wolfgame_bgm"}},
                 {1000, {"reel_stop", "th10038_win", "th10038_win_end", "th10038_nice_win", "th10038_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   {"levels", {10000, 10000, 60000, 150000}},
                   {"jackpotBets", {0, 0, 60000, 150000}}}};
}

}  // namespace Theme10038
