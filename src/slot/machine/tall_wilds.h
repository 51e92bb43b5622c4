#pragma once
// Wilds as tall as their reels. If only a part of a wild has landed, the wild slides over the whole reel.

#include "slot/board/sticky_cells.h"

class TallWilds {
 public:
  TallWilds(SlotGame& board, Node& strip, int symbol)
      : board_(&board), strip_(&strip), symbol_(symbol), cells_(board, UILineAnimType::SymbolAfter3) {}

  // `lowest`: row of the wild's lowest part, which may be below the visible rows.
  Task<> Put(int reel, int lowest);
  void Put(int reel);
  void Clear() { cells_.Set({}); }
  bool IsOn(int reel) const { return cells_.All().contains({reel, 0}); }
  std::vector<int> Reels() const;

 private:
  Ref<SlotGame> board_;
  Ref<Node> strip_;
  int symbol_;
  StickyCells cells_;
};

// Returns the row of a tall wild's lowest part; -1: no wild. `last`: symbol number of this part.
int LowestPart(const std::vector<int>& column, int last);
