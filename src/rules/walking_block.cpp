#include "rules/walking_block.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <set>
#include <tuple>

namespace {

constexpr int kColumns = 5, kFirstHeight = 2;
// Total number of collected gems at which the block becomes one row higher.
constexpr int kGemsForRow[] = {5, 9, 12, 15, 18, 21};

int HeightOf(int gems, int rows) {
  const auto grown = std::ranges::count_if(kGemsForRow, [&](int needed) { return gems >= needed; });
  return std::min(kFirstHeight + int(grown), rows);
}

// The number of spins that the player gets when the block reaches this height. `rows`: the board's number of rows.
int SpinsOf(int newHeight, int rows) {
  constexpr int kSpinsOnLowBoard[] = {3, 2, 1}, kSpinsOnHighBoard[] = {3, 3, 3, 2, 1, 1};
  const auto step = std::size_t(newHeight - kFirstHeight - 1);
  if (rows > kColumns) return step < std::size(kSpinsOnHighBoard) ? kSpinsOnHighBoard[step] : 0;
  return step < std::size(kSpinsOnLowBoard) ? kSpinsOnLowBoard[step] : 0;
}

class Collector {
 public:
  Collector(Block& block, const Grid& board, const std::function<BlockSymbol(int)>& read)
      : block_(block), board_(board), read_(read), rows_(board.empty() ? 0 : int(board.front().size())) {}

  std::vector<BlockStep> All() {
    for (const Cell at : Covered())
      if (const BlockSymbol symbol = read_(SymbolAt(at)); symbol.kind == BlockSymbol::Coin)
        for (std::size_t part = 0; part < symbol.prizes.size(); ++part)
          Take(BlockStep::TakesCoin, at, int(part), symbol.prizes[part]);
    TakeGems();
    while (const auto next = WayToNextGem()) {
      block_.at = *next;
      steps_.push_back({.what = BlockStep::Walks, .at = *next, .size = block_.size});
      TakeGems();
    }
    return std::move(steps_);
  }

 private:
  int SymbolAt(Cell at) const {
    const auto x = std::size_t(at.x), y = std::size_t(at.y);
    return x < board_.size() && y < board_[x].size() ? board_[x][y] : 0;
  }
  std::vector<Cell> Covered() const {
    std::vector<Cell> cells;
    for (int x = 0; x < block_.size.x; ++x)
      for (int y = 0; y < block_.size.y; ++y) cells.push_back({block_.at.x + x, block_.at.y + y});
    return cells;
  }
  void Take(decltype(BlockStep::what) what, Cell at, int part, BlockPrize prize) {
    steps_.push_back({.what = what, .at = at, .part = part, .prize = prize, .spins = prize.isSpin ? 1 : 0});
  }

  void TakeGems() {
    for (bool hasGrown = true; std::exchange(hasGrown, false);)
      for (const Cell at : Covered()) {
        const BlockSymbol symbol = read_(SymbolAt(at));
        if (symbol.kind != BlockSymbol::Gem || !taken_.insert(at).second) continue;
        for (std::size_t part = 0; part < symbol.prizes.size(); ++part) {
          Take(BlockStep::TakesGem, at, int(part), symbol.prizes[part]);
          ++block_.gems;
          if (HeightOf(block_.gems, rows_) != block_.size.y) Grow(), hasGrown = true;
        }
        if (hasGrown) break;  // the block has grown and covers other cells, so the search begins again
      }
  }

  // Makes the block larger: upwards and to the right if there is space, otherwise in another direction.
  void Grow() {
    const Cell size{std::min(block_.size.x + 1, kColumns), HeightOf(block_.gems, rows_)};
    const bool isWide = block_.size.x == kColumns;
    for (const auto& [left, up] : {std::pair(0, 1), {1, 1}, {1, 0}, {0, 0}}) {
      const Cell at{block_.at.x - (isWide ? 0 : left), block_.at.y - up};
      if (at.x < 0 || at.y < 0 || at.x + size.x > kColumns || at.y + size.y > rows_) continue;
      block_.at = at;
      break;
    }
    block_.size = size;
    steps_.push_back({.what = BlockStep::Grows, .at = block_.at, .size = size, .spins = SpinsOf(size.y, rows_)});
  }

  // Returns where the block moves to reach the nearest gem, as the block's upper left cell. None if there is no gem
  // left.
  std::optional<Cell> WayToNextGem() const {
    std::optional<Cell> way;
    std::tuple<int, int, int> best;
    for (int x = 0; x < int(board_.size()); ++x)
      for (int y = 0; y < rows_; ++y) {
        if (taken_.contains({x, y}) || read_(SymbolAt({x, y})).kind != BlockSymbol::Gem) continue;
        const int byX = x - std::clamp(x, block_.at.x, block_.at.x + block_.size.x - 1);
        const int byY = y - std::clamp(y, block_.at.y, block_.at.y + block_.size.y - 1);
        const std::tuple rank(std::abs(byX) + std::abs(byY), -y, -x);
        if (way && rank >= best) continue;
        best = rank;
        way = Cell{block_.at.x + byX, block_.at.y + byY};
      }
    return way;
  }

  Block& block_;
  const Grid& board_;
  const std::function<BlockSymbol(int)>& read_;
  const int rows_;
  std::set<Cell> taken_;
  std::vector<BlockStep> steps_;
};

}  // namespace

std::vector<BlockStep> Collect(Block& block, const Grid& board, const std::function<BlockSymbol(int)>& read) {
  return Collector(block, board, read).All();
}

GemMeter GemsOf(int gems, int rows) {
  if (HeightOf(gems, rows) == rows) return {};
  int before = 0;
  for (const int needed : kGemsForRow) {
    if (gems < needed) return {.has = gems - before, .needs = needed - before};
    before = needed;
  }
  return {};
}

// ---- Symbols ----

BlockSymbol CashSymbol10054(int symbol) {
  constexpr int kCoin = 3000, kGem = 4000, kWholeBet = 10;
  if (symbol == 121 || symbol == 122) return {BlockSymbol::Coin, {{.jackpot = symbol - 121}}};
  if (symbol == 221 || symbol == 222) return {BlockSymbol::Gem, {{.jackpot = symbol - 221}}};
  if (symbol == kCoin) return {BlockSymbol::Coin, {{.tenths = kWholeBet}}};
  if (symbol > kCoin && symbol < kGem) return {BlockSymbol::Coin, {{.tenths = symbol - kCoin}}};
  if (symbol >= kGem) return {BlockSymbol::Gem, {{.tenths = symbol - kGem}}};
  return {};
}

BlockSymbol CashSymbol10065(int symbol) {
  // A number above kTwo stands for two prizes in one cell: first prize x kTwo + second prize.
  constexpr int kSpin = 5000, kGem = 6000, kTwo = 10000;
  if (symbol > kTwo) {
    BlockSymbol both = CashSymbol10065(symbol / kTwo);
    for (const BlockPrize& prize : CashSymbol10065(symbol % kTwo).prizes) both.prizes.push_back(prize);
    return both;
  }
  if (symbol >= 21 && symbol <= 25) return {BlockSymbol::Coin, {{.jackpot = symbol - 21}}};
  if (symbol >= 121 && symbol <= 125) return {BlockSymbol::Gem, {{.jackpot = symbol - 121}}};
  if (symbol == kSpin) return {BlockSymbol::Coin, {{.isSpin = true}}};
  if (symbol > kSpin && symbol < kGem) return {BlockSymbol::Coin, {{.tenths = symbol - kSpin}}};
  if (symbol == kGem) return {BlockSymbol::Gem, {{.isSpin = true}}};
  if (symbol > kGem && symbol < kTwo) return {BlockSymbol::Gem, {{.tenths = symbol - kGem}}};
  return {};
}
