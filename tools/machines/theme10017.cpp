#include "machine.h"

namespace Theme10017 {

namespace {

// kShake is three cells tall; its cells have three numbers, beginning with this one.
constexpr int kBlank = 0, kShake = 1004;

// Adds a blank cell after each symbol, as classic slot machines have it.
std::vector<int> WithBlanks(const std::vector<int>& symbols) {
  std::vector<int> strip;
  for (const int symbol : symbols) {
    if (symbol == kShake)
      strip.insert(strip.end(), {kShake, kShake + 1, kShake + 2});
    else
      strip.push_back(symbol);
    strip.push_back(kBlank);
  }
  return strip;
}

const std::vector<std::vector<int>> kReels = {
    {5, 2, 4, 5, 1, 3, 5, 4, 1001, 5, 3, 2, 4, 5, 3, 4, 1, 5, kShake, 4, 2, 3},
    {4, 5, 3, 1002, 5, 2, 4, 1, 5, 3, 4, 5, 2, kShake, 5, 4, 3, 1, 4, 5, 2, 3},
    {3, 4, 1, 5, 2, 4, 5, 1003, 3, 5, 4, 2, 5, 1, 4, 3, 5, kShake, 2, 5, 4, 3}};
// Reels for the two features that belong to the machine's two persons. They have fewer different symbols.
const std::vector<std::vector<int>> kPersonsReels = {{5, 1, 4, 3, 2, 5, 1001, 4, 3, 5, 2, 4, kShake, 3},
                                                     {4, 3, 1001, 5, 2, 4, 1, 3, 5, 4, kShake, 2, 3, 5},
                                                     {3, 5, 2, 4, 1001, 3, 5, 1, 4, 2, 3, kShake, 5, 4}};

ordered_json Reels() {
  ordered_json rows = ordered_json::array();
  const auto add = [&](int wheel, std::size_t reel, std::vector<int> strip) {
    rows.push_back({{"playID", 1017}, {"wheelID", wheel}, {"reelID", reel}, {"symbolList", std::move(strip)}});
  };
  for (std::size_t reel = 0; reel < kReels.size(); ++reel) add(1001, reel, WithBlanks(kReels[reel]));
  for (std::size_t reel = 0; reel < kReels.size(); ++reel) add(1002, reel, WithBlanks(kPersonsReels[reel]));
  for (std::size_t cell = 0; cell < 9; ++cell) {
    std::vector<int> strip = {1, 5, 3, 1001, 4, 2, 5, 3, 4, 1002, 5, 2, 4, 3};
    std::ranges::rotate(strip, strip.begin() + std::ptrdiff_t(cell));
    add(1021, cell, std::move(strip));
  }
  return rows;
}

ordered_json LineRows() {
  constexpr int kRows[][3] = {{1, 1, 1}, {0, 0, 0}, {2, 2, 2}, {0, 1, 2}, {2, 1, 0},
                              {1, 0, 1}, {1, 2, 1}, {0, 1, 0}, {2, 1, 2}};
  ordered_json rows = ordered_json::array();
  for (const int wheel : {1001, 1002})
    for (std::size_t line = 0; line < std::size(kRows); ++line)
      rows.push_back({{"playID", 1017}, {"wheelID", wheel}, {"lineId", line + 1}, {"lineInfo", kRows[line]}});
  return rows;
}

}  // namespace

Machine Content() {
  // A line with bars of different kinds pays as symbol 6. These reels have no coins, because the gateway adds the coins
  // itself.
  return {
      .name = "theme10017",
      .gameType = 1017,
      .scene = 1017,
      .reels = 3,
      .rows = 3,
      .symbols = {{1001, 0, {150}}, {1, 1, {70}}, {2, 1, {35}}, {3, 1, {22}}, {4, 1, {12}}, {5, 1, {8}}, {6, 0, {2}}},
      .wilds = {1001, 1002, 1003, 1004, 1005, 1006},
      .wheels = {{1001}, {1002}, {.id = 1021, .lines = 0, .isCells = true}},
      .lines = 9,
      .baseBets = 10,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .times = {{"MG_ting_scatter", 1500},
                {"MG_scatter_enter", 1500},
                {"MG_win_linetobigwin", 1000},
                {"MG_win_bonus", 3000}},
      .sounds = {{600, {"th10017_basegame", "th10017_freegame", "th10017_respin"}},
                 {1000, {"reel_stop", "th10017_win", "th10017_win_end", "th10017_nice_win", "th10017_nicewin_end"}}},
      .ownConfig = {{"FixReel", Reels()},
                    {"RandomReel", Reels()},
                    {"LineWinConfig", LineRows()},
                    {"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   // Empty lists: jackpots are won in respins, not on the reels, and are open at all bets.
                   {"levels", ordered_json::array()}}};
}

}  // namespace Theme10017
