#include "machine.h"

namespace Theme10028 {

// The paylines of the two boards that play side by side. The second board has the reels from 5 on. When only one board
// plays, it has more paylines.
static ordered_json LinesOfBoards() {
  constexpr int kReels = 5, kRows = 4, kLinesPerBoard = 25, kLinesOfSingleBoard = 50;
  ordered_json rows = ordered_json::array();
  const auto add = [&](int wheel, int count, int firstReel) {
    int number = firstReel / kReels * count;
    std::vector<int> reels(kReels);
    for (int i = 0; i < kReels; ++i) reels[std::size_t(i)] = firstReel + i;
    for (const auto& line : Lines(kReels, kRows, std::size_t(count)))
      rows.push_back(
          {{"playID", 1028}, {"wheelID", wheel}, {"lineId", ++number}, {"lineInfo", line}, {"linePos", reels}});
  };
  add(1001, kLinesPerBoard, 0);
  add(1001, kLinesPerBoard, kReels);
  add(1011, kLinesOfSingleBoard, 0);
  return rows;
}

// The machine's reels have no coins, baskets or tall turkeys, because the gateway adds them itself.
Machine Content() {
  return {
      .name = "theme10028",
      .gameType = 1028,
      .scene = 1028,
      .reels = 10,
      .rows = 4,
      .symbols = {{4, 0, {24, 76, 250}},
                  {5, 4, {14, 46, 170}},
                  {6, 5, {10, 32, 120}},
                  {7, 5, {8, 26, 100}},
                  {8, 6, {8, 20, 80}},
                  {0, 6, {6, 16, 60}},
                  {9, 7, {5, 12, 50}},
                  {10, 7, {4, 10, 40}},
                  {11, 7, {4, 10, 30}},
                  {12, 8, {3, 8, 24}},
                  {13, 8, {3, 6, 20}},
                  {14, 8, {3, 6, 20}},
                  {1001, 0, {24, 76, 250}}},
      .wilds = {1001},
      .scatters = {},
      .wheels = {{.id = 1001, .lines = 0},
                 {.id = 1011, .lines = 0},
                 {.id = 1012, .reels = 5, .lines = 0},
                 {.id = 1021, .reels = 5, .lines = 0, .isCells = true}},
      .lines = 50,
      .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
      .times = {{"MG_ting_scatter", 1200},
                {"MG_win_bonus", 3000},
                {"MG_win_linetobigwin", 1000},
                {"MG_scatter_enter", 1800}},
      .sounds = {{600, {"th10028_basegame", "th10028_freegame", "th10028_respin_bg"}},
                 {1000, {"reel_stop", "th10028_win", "th10028_win_end", "th10028_nice_win", "th10028_nicewin_end"}}},
      .ownConfig = {{"LineWinConfig", LinesOfBoards()}, {"SymbolReplaceConfig", ordered_json::array()}},
      .ownRules = {{"levels", {10000, 30000, 60000, 150000}},
                   {"jackpotBets", {10000, 30000, 60000, 150000}},
                   {"jackpotWheels", ordered_json::array()}}};  // empty: jackpots are won in respins, not on the reels
}

}  // namespace Theme10028
