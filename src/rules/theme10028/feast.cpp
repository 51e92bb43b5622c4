#include "rules/theme10028/feast.h"

#include <algorithm>

namespace Feast {

Coin CoinOf(int symbol) {
  if (IsJackpot(symbol)) return {.jackpot = symbol - kFirstJackpot};
  if (symbol > kRedCoin) return {.tenths = symbol - kRedCoin};
  return {.tenths = symbol > kCoin ? symbol - kCoin : 10};
}

// ---- On the reels ----

template <class Counts>
static int CountOn(const Grid& reels, int board, Counts counts) {
  std::ptrdiff_t count = 0;
  for (int x = board * kReels; x < std::min((board + 1) * kReels, int(reels.size())); ++x)
    count += std::ranges::count_if(reels[std::size_t(x)], counts);
  return int(count);
}
int CoinsOn(const Grid& reels, int board) { return CountOn(reels, board, IsCoin); }
int BasketsOn(const Grid& reels, int board) { return CountOn(reels, board, IsBasket); }

std::vector<Copy> CopiesOf(const Grid& reels) {
  std::vector<Copy> copies;
  const int all = kReels * kBoards;
  for (int x = 0; int(reels.size()) == all && x < all; ++x)
    for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y) {
      const int symbol = reels[std::size_t(x)][std::size_t(y)];
      if (symbol < kRedCoin) continue;
      const Cell to{(x + kReels) % all, y};
      const std::vector<int>& column = reels[std::size_t(to.x)];
      const int there = y < int(column.size()) ? column[std::size_t(y)] : 0;
      copies.push_back({.from = {x, y},
                        .to = to,
                        .symbol = symbol,
                        .lands = !IsBasket(there) || BasketsOn(reels, to.x / kReels) < kBasketsForFreeGames});
    }
  return copies;
}

Grid WithCopies(Grid reels) {
  for (const Copy& copy : CopiesOf(reels))
    if (copy.lands) reels[std::size_t(copy.to.x)].at(std::size_t(copy.to.y)) = copy.symbol;
  return reels;
}

// ---- The respin ----

namespace {

constexpr int kRespins = 3;

bool IsOpen(int symbol) { return symbol == 0 || symbol == kBell; }

struct Landed {
  bool isNew = false, isBell = false;
};
Landed LandedBetween(const Grid& before, const Grid& after) {
  Landed landed;
  for (std::size_t x = 0; x < std::min(before.size(), after.size()); ++x)
    for (std::size_t y = 0; y < std::min(before[x].size(), after[x].size()); ++y) {
      landed.isBell = landed.isBell || after[x][y] == kBell;
      landed.isNew = landed.isNew || after[x][y] == kBell || (IsOpen(before[x][y]) && IsCoin(after[x][y]));
    }
  return landed;
}

bool HasNext(const std::vector<Grid>& course, const BoardState& boardState) {
  return boardState.left > 0 && boardState.step + 1 < int(course.size());
}

void PlayRespin(State& state, const Courses& courses) {
  std::array<Landed, kBoards> landed;
  for (std::size_t board = 0; board < kBoards; ++board) {
    BoardState& boardState = state[board];
    boardState.turned = HasNext(courses[board], boardState);
    boardState.left = std::max(boardState.left - 1, 0);
    if (!boardState.turned) continue;
    ++boardState.step;
    landed[board] =
        LandedBetween(courses[board][std::size_t(boardState.step) - 1], courses[board][std::size_t(boardState.step)]);
  }
  for (std::size_t board = 0; board < kBoards; ++board) {
    const bool isCalled = landed[1 - board].isBell;
    if (isCalled) state[board].isOpen = true;
    if (isCalled || landed[board].isNew) state[board].left = kRespins;
  }
}

}  // namespace

State StateAt(int kind, const Courses& courses, int respins) {
  State state;
  for (int board = 0; board < kBoards; ++board)
    if (PlaysFirst(kind, board)) state[std::size_t(board)] = {.left = kRespins, .isOpen = true};
  for (int i = 0; i < respins; ++i) PlayRespin(state, courses);
  return state;
}

bool HasNextRespin(const Courses& courses, const State& state) {
  for (std::size_t board = 0; board < kBoards; ++board)
    if (HasNext(courses[board], state[board])) return true;
  return false;
}

}  // namespace Feast
