#include "machine.h"

namespace Theme10019 {

Machine Content() {
  const auto with = [](int scatters, int bonuses, int wilds) {
    std::vector<Extra> extras = {{32, std::vector(5, scatters)}, {1001, {0, wilds, wilds, wilds, 0}}};
    if (bonuses > 0) extras.push_back({30, {bonuses, bonuses, bonuses + 1, bonuses, bonuses}});
    return extras;
  };
  return {
      .name = "theme10019",
      .gameType = 1019,
      .scene = 1019,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 3, {12, 40, 180}},
                  {2, 3, {9, 28, 110}},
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
      .scatters = {32},
      .wheels = {{1001, with(7, 2, 2)}, {1011, with(7, 0, 3)}, {.id = 1021, .extras = with(3, 0, 1), .rows = {6}}},
      .lines = 0,
      .baseBets = 5,
      .jackpots = {{0, 10, true}, {1, 20, true}, {2, 50}, {4, 200}, {5, 1000}},
      .freeSpins = {{5, 10}},
      .times = {{"FG_endlin0_show", 800},
                {"FG_endlin1_show", 2500},
                {"FG_win_lin0", 300},
                {"FG_win_lin1", 1500},
                {"FG_winbig_show", 300},
                {"MG_ting_scatter", 1500},
                {"MG_win_bonus", 3000},
                {"MG_scatter_enter", 1500},
                {"MG_win_linetobigwin", 1000}},
      .sounds = {{600, {"th10019_basegame", "th10019_freegame", "th10019_wheel_bgm", "th10019_wolf_bgm"}},
                 {1000, {"reel_stop", "th10019_win", "th10019_win_end", "th10019_nice_win", "th10019_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   {"levels", {10000, 10000, 30000, 60000, 150000}},
                   {"jackpotBets", {0, 0, 30000, 60000, 150000}}}};
}

}  // namespace Theme10019
