#include "machine.h"

namespace Theme10062 {

Machine Content() {
  // Symbol 30 is a microscope, 31 a living zombie, and 32 the power that raises a prize. After them come three kinds of
  // flasks.
  const Extra microscopes{30, {8, 0, 8, 0, 8}};
  const std::vector<Extra> base = {microscopes,
                                   {31, {1, 1, 1, 1, 1}},
                                   {32, {0, 1, 0, 1, 0}},
                                   {1001, {0, 3, 3, 3, 3}},
                                   {1002, {0, 1, 1, 1, 1}},
                                   {1003, {0, 2, 2, 2, 2}}};
  const std::vector<Extra> free = {
      microscopes, {31, {1, 1, 2, 1, 1}}, {1001, {0, 2, 2, 2, 2}}, {1002, {0, 2, 2, 2, 2}}, {1003, {0, 4, 4, 4, 4}}};
  // In super free games, living zombies (31) are only on the first reel, where they stay.
  const std::vector<Extra> super = {microscopes, {31, {8, 0, 0, 0, 0}}, {1001, {0, 7, 7, 7, 7}}};
  return {.name = "theme10062",
          .gameType = 1062,
          .scene = 1062,
          .reels = 5,
          .rows = 3,
          .plainFillers = true,
          .symbols = {{1, 6, {50, 205, 1020}},
                      {2, 8, {40, 120, 510}},
                      {3, 8, {31, 100, 410}},
                      {4, 10, {20, 60, 255}},
                      {5, 12, {10, 31, 120}},
                      {6, 12, {10, 31, 120}},
                      {7, 14, {8, 26, 100}},
                      {8, 14, {6, 20, 80}},
                      {9, 14, {6, 20, 80}}},
          .wilds = {1001, 1002, 1003},
          .scatters = {30},
          .wheels = {{1001, base}, {1011, free}, {.id = 1012, .extras = super, .lines = 0}},
          .lines = 30,
          .jackpots = {{0, 10}, {1, 20}, {2, 50}, {3, 100}, {4, 250}, {6, 1000}},
          .freeSpins = {{3, 8}},
          .times = {{"MG_scatter_enter", 1500}, {"MG_ting_scatter", 1000}},
          .sounds = {{600, {"th10062_bgm_ng", "th10062_bgm_fg", "th10062_bgm_sfg", "th10062_w_calculate_bgm"}},
                     {1000,
                      {"reel_stop", "th10062_win_line1", "th10062_win_line1_end", "th10062_win_line2",
                       "th10062_win_line2_end"}}},
          .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
          // The first of the `levels` is the lowest bet that fills the meter. The others are the lowest bets for the
          // jackpots. Two jackpots are open at all bets.
          .ownRules = {{"jackpotWheels", ordered_json::array()},
                       {"levels", {30000, 0, 0, 60000, 150000, 300000}},
                       {"jackpotBets", {0, 0, 30000, 60000, 150000, 300000}}}};
}

}  // namespace Theme10062
