#include "machine.h"

namespace Theme10070 {

// The paylines. The first 20 are in the four rows that are always open. The others begin in the rows above.
static ordered_json CrewLines() {
  constexpr std::size_t kLowLines = 20, kHighLines = 10, kMaxLines = 200;
  std::vector<std::vector<int>> lines = Lines(5, 4, kLowLines);
  for (std::vector<int>& line : lines)
    for (int& row : line) row += 2;
  for (const std::vector<int>& line : Lines(5, 6, kMaxLines))
    if (line.front() < 2 && lines.size() < kLowLines + kHighLines) lines.push_back(line);
  ordered_json rows;
  for (std::size_t line = 0; line < lines.size(); ++line)
    rows.push_back({{"playID", 1070}, {"wheelID", 1001}, {"lineId", line + 1}, {"lineInfo", lines[line]}});
  return rows;
}

Machine Content() {
  const std::vector<int> wilds = {0, 1, 1, 1, 1};
  Machine machine = {
      .name = "theme10070",
      .gameType = 1070,
      .scene = 170,
      .reels = 5,
      .rows = 6,
      .plainFillers = true,
      .symbols = {{0, 3, {60, 180, 600}},
                  {1, 4, {40, 120, 400}},
                  {2, 4, {30, 100, 300}},
                  {3, 4, {25, 80, 250}},
                  {4, 4, {20, 70, 200}},
                  {5, 5, {15, 40, 100}},
                  {6, 5, {15, 40, 100}},
                  {7, 5, {10, 30, 80}},
                  {8, 5, {10, 30, 80}},
                  {9, 5, {5, 20, 60}},
                  {10, 5, {5, 20, 60}}},
      .wilds = {1001},
      .scatters = {2001, 2002, 2003, 2005, 2010},  // IDs of coins; the gateway adds the coins to the reels itself
      .wheels = {{1001}, {2001, {{1001, wilds}}}, {2002, {{1001, wilds}}}},
      .lines = 30,
      .freeSpins = {{3, 1}, {4, 2}, {5, 5}},
      .times = {{"FG_winbig_show", 500}, {"FG_win_lin0", 300}, {"FG_win_lin1", 1500}},
      .sounds = {{600, {"th10070_basegame", "th10070_freebg"}},
                 {1000, {"reel_stop", "th10070_win", "th10070_win_end", "th10070_nice_win", "th10070_nice_win_end"}}},
      .ownConfig = {{"LineWinConfig", CrewLines()}},
      .ownRules = {{"isPrize", true}, {"jackpotWheels", ordered_json::array()}}};
  // Adds a set of reels that lacks the low cards.
  Wheel high{.id = 2003, .hasOnlyExtras = true};
  for (const Symbol& symbol : machine.symbols)
    if (symbol.id < 7) high.extras.push_back({symbol.id, {symbol.count}});
  high.extras.push_back({1001, wilds});
  machine.wheels.push_back(std::move(high));
  return machine;
}

}  // namespace Theme10070
