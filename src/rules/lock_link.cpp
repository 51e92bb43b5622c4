#include "rules/lock_link.h"

#include <algorithm>

namespace LockLink {

namespace {

constexpr int kOpenAtFirst = 4;

int SymbolAt(const Grid& board, Cell at) {
  const bool isThere = std::size_t(at.x) < board.size() && std::size_t(at.y) < board[std::size_t(at.x)].size();
  return isThere ? board[std::size_t(at.x)][std::size_t(at.y)] : 0;
}

int CoinsFrom(const Grid& board, int row) {
  int count = 0;
  for (int x = 0; x < kColumns; ++x)
    for (int y = row; y < kRows; ++y) count += Stays(SymbolAt(board, {x, y}));
  return count;
}

}  // namespace

int Held(const Grid& board, int column) {
  int count = 0;
  for (int y = kRows - kHeights[std::size_t(column)]; y < kRows; ++y) count += Stays(SymbolAt(board, {column, y}));
  return count;
}

int BurningColumn(const Grid& board) {
  int burning = -1;
  for (int x = 0; x < kColumns; ++x)
    if (IsFull(board, x) && std::ranges::count(board[std::size_t(x)], kFire) != 0) burning = x;
  return burning;
}

std::optional<Cell> LastFree(const Grid& board, int column) {
  if (Held(board, column) + 1 != kHeights[std::size_t(column)]) return {};
  Cell at{column, kRows - 1};
  while (Stays(SymbolAt(board, at))) --at.y;
  return at;
}

std::vector<Frame> FramesOf(const Grid& board) {
  std::vector<Frame> frames;
  for (int x = 0; x < kColumns; ++x) {
    const int missing = kHeights[std::size_t(x)] - Held(board, x);
    const Frame::Kind kind = missing == 0 ? Frame::Full : missing == 1 ? Frame::OneShort : Frame::Plain;
    bool isInside = false;
    for (Cell at{x, kRows - kHeights[std::size_t(x)]}; at.y < kRows; ++at.y) {
      const bool stays = Stays(SymbolAt(board, at));
      if (stays && isInside)
        ++frames.back().rows;
      else if (stays)
        frames.push_back({.top = at, .kind = kind});
      isInside = stays;
    }
  }
  return frames;
}

// ---- Coins ----

Worth Coins::Of(int symbol) const {
  constexpr int kStep = 1000;
  if (IsJackpotAlone(symbol)) return {.jackpot = symbol - firstJackpot};
  if (symbol <= kFire) return {};
  if (symbol < kWithJackpot) return {.tenths = symbol - kFire};
  const int jackpot = std::min((symbol - kWithJackpot) / kStep, kJackpots - 1);
  return {.tenths = symbol - kWithJackpot - jackpot * kStep, .jackpot = jackpot};
}

int Coins::Raised(int symbol, int by) const {
  constexpr int kStep = 1000;
  const int tenths = RaiseOf(by);
  return IsJackpotAlone(symbol) ? kWithJackpot + Of(symbol).jackpot * kStep + tenths : symbol + tenths;
}

bool Coins::MayRaise(const Grid& board, int column, int by) const {
  return std::ranges::none_of(board[std::size_t(column)],
                              [&](int symbol) { return Stays(symbol) && IsJackpotAlone(Raised(symbol, by)); });
}

void Coins::RaiseAll(Grid& board, int column, int by) const {
  for (int& symbol : board[std::size_t(column)])
    if (Stays(symbol)) symbol = Raised(symbol, by);
}

// ---- The bonus ----

int OpenRow(const Grid& board) {
  int row = kOpenAtFirst;
  for (const int lock : kLocks) row -= CoinsFrom(board, row) >= lock;
  return row;
}

int MissingFor(const Grid& board, int lock) {
  return std::max(kLocks[std::size_t(lock)] - CoinsFrom(board, OpenRow(board)), 0);
}

int RespinsLeft(std::span<const Grid> boards, int shown) {
  int left = kRespins;
  for (int i = 1; i <= shown && i < int(boards.size()); ++i) {
    const int open = OpenRow(boards[std::size_t(i - 1)]);
    const bool hasNew = CoinsFrom(boards[std::size_t(i)], open) > CoinsFrom(boards[std::size_t(i - 1)], open);
    left = hasNew ? kRespins : left - 1;
  }
  return left;
}

}  // namespace LockLink
