#include "rules/theme10055/crackers.h"

#include <algorithm>

namespace Crackers {

static constexpr int kPlain = 2000;

Coin CoinOf(int symbol) {
  constexpr int kCracker = 6000, kLastJackpot = 5304;
  if (symbol == kPlain || symbol == kCracker) return {.tenths = 10};
  if (symbol > kCracker) return {.tenths = symbol % 1000};
  if (symbol >= kFirstJackpot && symbol <= kLastJackpot) return {.jackpot = symbol % 100 - 1};
  return IsCoin(symbol) ? Coin{.tenths = symbol - 2000} : Coin{};
}

int ColourOf(int symbol) {
  constexpr int kWithCoin = 6001, kWithJackpot = 5101;
  if (symbol >= kWithCoin) return std::min((symbol - kWithCoin) / 1000, int(Green));
  if (symbol >= kWithJackpot) return std::min((symbol - kWithJackpot) / 100, int(Green));
  return symbol >= kFirstCracker && symbol < kFirstCracker + kColours ? symbol - kFirstCracker : -1;
}

int CrackerWith(int colour, int coin) {
  return coin >= kFirstJackpot ? coin + 100 * (colour + 1) : coin + 1000 * (colour + 4);
}

int CoinIn(int cracker) {
  const Coin coin = CoinOf(cracker);
  return coin.jackpot >= 0 ? kFirstJackpot + coin.jackpot : coin.tenths > 0 ? kPlain + coin.tenths : 0;
}

Grid Grown(Grid board, const Grid& by) {
  for (std::size_t x = 0; x < std::min(board.size(), by.size()); ++x)
    for (std::size_t y = 0; y < std::min(board[x].size(), by[x].size()); ++y)
      if (board[x][y] != 0) board[x][y] += by[x][y];
  return board;
}

int LampsAt(int colour, int level) {
  constexpr int kLamps[][kFullLevel + 1] = {{3, 6, 10, 14, 18, 22, 26, 29, 30}, {3, 7, 11, 15, 19, 23, 27, 30, 31}};
  return kLamps[colour == Red][std::clamp(level, 0, kFullLevel)];
}

}  // namespace Crackers
