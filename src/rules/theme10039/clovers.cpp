#include "rules/theme10039/clovers.h"

#include <algorithm>

std::vector<CloverPrize> CloverPrizes(const Grid& reels, std::span<const std::vector<int>> lines,
                                      std::span<const LineWin> wins, std::span<const Cell> winning) {
  std::vector<Cell> cells(winning.begin(), winning.end());
  std::ranges::sort(cells);
  cells.erase(std::ranges::unique(cells).begin(), cells.end());
  std::vector<CloverPrize> prizes;
  for (const Cell at : cells) {
    if (at.x < 0 || at.y < 0 || std::size_t(at.x) >= reels.size() ||
        std::size_t(at.y) >= reels[std::size_t(at.x)].size())
      continue;
    const int symbol = reels[std::size_t(at.x)][std::size_t(at.y)];
    if (!IsActive(at, symbol)) continue;
    CloverPrize prize{.at = at, .jackpot = at.x == kJackpotReel ? JackpotOfClover(symbol) : -1};
    bool isInLine = false;
    for (const LineWin& win : wins) {
      const auto line = std::size_t(win.line - 1);
      if (line >= lines.size() || std::size_t(at.x) >= lines[line].size() || lines[line][std::size_t(at.x)] != at.y)
        continue;
      isInLine = true;
      if (prize.jackpot < 0) prize.coins += win.coins * (TimesOfClover(symbol) - 1);
    }
    if (isInLine) prizes.push_back(prize);
  }
  return prizes;
}
