#pragma once
// Wilds as tall as their reels. One of which only a part has landed slides over the whole reel, and all stay there
// until they are taken away. The screen has one to copy, the layout's part "tall_wild", and the board's `Merged` its
// picture.

#include "slot/board/held_cells.h"

class TallWilds {
 public:
  TallWilds(SlotGame& board, Node& strip, int symbol)
      : board_(&board), strip_(&strip), symbol_(symbol), cells_(board, UILineAnimType::SymbolAfter3) {}

  // `lowest`: the row in which its lowest part stands, also below the window. Several may slide at once.
  Task<> Put(int reel, int lowest);
  void Put(int reel);
  void Clear() { cells_.Set({}); }
  bool IsOn(int reel) const { return cells_.All().contains({reel, 0}); }
  std::vector<int> Reels() const;

 private:
  Ref<SlotGame> board_;
  Ref<Node> strip_;
  int symbol_;
  HeldCells cells_;
};

// The row in which the lowest part of one stands; -1: nothing of it is there. Its parts have numbers of their own, of
// which `last` is the lowest part's.
int LowestPart(const std::vector<int>& column, int last);
