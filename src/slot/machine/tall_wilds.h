#pragma once
// Wilds as tall as their reels. If only a part of one has landed, it slides over the whole reel. They stay until Clear.
// The screen needs a node made from the layout part "tall_wild", which is copied for each wild. The board's list
// `Merged` needs the wild's picture.

#include "slot/board/sticky_cells.h"

class TallWilds {
 public:
  TallWilds(SlotGame& board, Node& strip, int symbol)
      : board_(&board), strip_(&strip), symbol_(symbol), cells_(board, UILineAnimType::SymbolAfter3) {}

  // `lowest`: the row of the wild's lowest part, perhaps below the window. Several wilds may slide at the same time.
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

// Returns the row of a tall wild's lowest part; -1: there is no wild. `last`: the symbol number of the lowest part, as
// each part has its own number.
int LowestPart(const std::vector<int>& column, int last);
