#include "rules/hitting_coins.h"

#include <algorithm>

Hits HitsOf(std::span<const Grid> boards, int shown) {
  Hits hits;
  for (int i = 0; i <= std::min(shown, int(boards.size()) - 1); ++i) {
    hits.paying.insert(hits.paying.end(), hits.landed.begin(), hits.landed.end());
    hits.landed.clear();
    const Grid& board = boards[std::size_t(i)];
    for (int x = 0; x < int(board.size()); ++x)
      for (int y = 0; y < int(board[std::size_t(x)].size()); ++y)
        if (board[std::size_t(x)][std::size_t(y)] != 0 && std::ranges::count(hits.paying, Cell{x, y}) == 0)
          hits.landed.push_back({x, y});
  }
  return hits;
}

HitCoin HitCoinOf(int symbol) {
  constexpr int kFirstJackpot = 21, kLastJackpot = 25, kClosedCoin = 2999, kCoin = 3000;
  if (symbol >= kFirstJackpot && symbol <= kLastJackpot) return {.jackpot = symbol - kFirstJackpot};
  if (symbol < kClosedCoin) return {};
  return {.tenths = symbol <= kCoin ? 10 : symbol - kCoin};
}
