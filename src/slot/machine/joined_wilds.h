#pragma once
// Wilds below each other on a reel that grow into one, for as long as their spin lasts.

#include "slot/board/held_cells.h"

class JoinedWilds {
 public:
  JoinedWilds(SlotGame& board, int symbol) : cells_(board, UILineAnimType::SymbolAfter3), symbol_(symbol) {}
  bool Join(const Grid& wilds, bool isSeen);  // not 0 where one joins; false when none has a neighbour
  void Part() { cells_.Set({}); }

  // Before: the pictures of two and of three, for a board of three rows, and the rows of its table that name them.
  static void AddLooks(const std::string& machine, int symbol);
  static void AddTo(SlotGame& board, const std::string& machine, int symbol);

 private:
  HeldCells cells_;
  int symbol_;
};
