#include "machine.h"

namespace Theme10020 {

Machine Content() {
  const std::vector<Symbol> symbols = {{1, 3, {50, 150, 600}}, {2, 3, {40, 120, 450}}, {3, 4, {30, 90, 300}},
                                       {4, 4, {25, 75, 250}},  {5, 4, {25, 70, 220}},  {6, 5, {14, 45, 130}},
                                       {7, 5, {14, 45, 130}},  {8, 5, {8, 25, 90}},    {9, 5, {8, 25, 80}},
                                       {10, 5, {8, 25, 80}}};
  const auto with = [](int stacks, int wilds) {
    return std::vector<Extra>{{2011, std::vector(5, stacks), 3}, {1001, {0, wilds, wilds, wilds, 0}}};
  };
  std::vector<Wheel> wheels = {{1001, with(2, 2)}, {1011, with(3, 2)}, {1002, with(2, 2)}};
  // Further sets of reels for free games. Each lacks one more of the lowest symbols.
  for (int missing = 1; missing <= 4; ++missing) {
    Wheel wheel{.id = 1011 + missing, .extras = with(3, 2), .lines = 0, .hasOnlyExtras = true};
    for (std::size_t i = 0; i + std::size_t(missing) < symbols.size(); ++i)
      wheel.extras.push_back({symbols[i].id, std::vector(5, symbols[i].count)});
    wheels.push_back(std::move(wheel));
  }
  return {
      .name = "theme10020",
      .gameType = 1020,
      .scene = 1020,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = symbols,
      .wilds = {1001},
      .wheels = wheels,
      .lines = 25,
      .jackpots = {{0, 10, true}, {1, 20, true}, {2, 50, true}, {3, 100, true}, {4, 500}, {5, 2000}},
      .times = {{"MG_win_linetobigwin", 1000},
                {"FG_winbig_show", 500},
                {"FG_win_lin0", 300},
                {"FG_win_lin1", 1500},
                {"FG_endlin0_show", 500},
                {"FG_endlin1_show", 2000}},
      .sounds = {{600, {"th10020_basegame", "th10020_freegame"}},
                 {1000, {"reel_stop", "th10020_win", "th10020_win_end", "th10020_nice_win", "th10020_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   {"levels", {10000, 10000, 10000, 10000, 60000, 150000}},
                   {"jackpotBets", {0, 0, 0, 0, 60000, 150000}}}};
}

}  // namespace Theme10020
