#include "machine.h"

namespace Theme10052 {

constexpr int kFirstWheel = 1011, kLastWheel = 1017;  // IDs of the sets of reels for free games

// IDs that stand for other symbols while the reels turn. They are shown as plain symbols at first, and as coins of a
// colour once a coin of this colour has landed.
constexpr int kFillers[] = {41, 42, 43};

static ordered_json PassingCoins() {
  constexpr int kPlain = 11, kCoins[] = {6001, 7010, 8001};
  std::vector<int> plain;
  for (int symbol = 1; symbol <= kPlain; ++symbol) plain.push_back(symbol);
  ordered_json rows = ordered_json::array();
  const auto add = [&rows](int wheel, int symbol, const std::vector<int>& shown) {
    rows.push_back({{"wheelID", wheel},
                    {"symbolId", symbol},
                    {"symbolList", shown},
                    {"weightList", std::vector(shown.size(), 1)}});
  };
  for (int wheel = kFirstWheel; wheel <= kLastWheel; ++wheel)
    for (const int symbol : kFillers) add(wheel, symbol, plain);
  for (int color = 0; color < 3; ++color) add(1001 + color, kFillers[color], {kCoins[color]});
  return rows;
}

Machine Content() {
  std::vector<Wheel> wheels = {{1001,
                                {{1001, {0, 2, 2, 2, 1}},
                                 {6000, {1, 1, 0, 1, 1}},
                                 {7000, {1, 0, 1, 0, 1}},
                                 {8000, {0, 1, 1, 1, 0}},
                                 {2001, {0, 0, 2, 0, 0}}}}};
  // Adds the reels for free games. The board has ten rows, but only the lowest ones are open. From one set of reels to
  // the next, one more row is open.
  for (int id = kFirstWheel; id <= kLastWheel; ++id)
    wheels.push_back({.id = id,
                      .extras = {{1001, {0, 2, 2, 2, 2}}},
                      .rows = {10},
                      .openRows = std::size_t(id - kFirstWheel + 4),
                      .standIns = {std::begin(kFillers), std::end(kFillers)}});
  return {.name = "theme10052",
          .gameType = 1052,
          .scene = 1052,
          .reels = 5,
          .rows = 3,
          .plainFillers = true,
          .symbols = {{1, 3, {90, 360, 1400}},
                      {2, 3, {75, 280, 900}},
                      {3, 4, {55, 190, 700}},
                      {4, 4, {45, 150, 500}},
                      {5, 4, {36, 110, 360}},
                      {6, 5, {28, 75, 270}},
                      {7, 5, {19, 65, 220}},
                      {8, 5, {18, 55, 180}},
                      {9, 5, {15, 48, 160}},
                      {10, 6, {11, 38, 150}},
                      {11, 6, {10, 36, 140}}},
          .wilds = {1001},
          .wheels = std::move(wheels),
          .lines = 50,
          .jackpots = {{0, 10, true}, {1, 20, true}, {2, 50}, {3, 100}, {4, 500}, {6, 2000}},
          .times = {{"MG_win_bonus", 4000}},
          .sounds = {{600, {"th10052_basegame", "th10052_freegame", "th10052_wheel"}},
                     {1000, {"reel_stop", "th10052_win", "th10052_win_end", "th10052_nicewin", "th10052_nicewin_end"}}},
          .ownConfig = {{"SymbolReplaceConfig", PassingCoins()}},
          .ownRules = {{"levels", {0, 0, 30000, 60000, 150000, 300000}},
                       {"jackpotBets", {0, 0, 0, 30000, 60000, 150000}},
                       {"jackpotsApart", true},
                       {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10052
