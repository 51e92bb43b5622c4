#pragma once
// Joins neighbouring wilds on a reel into one tall wild, until the next spin.

#include "slot/board/sticky_cells.h"

class MergedWilds {
 public:
  MergedWilds(SlotGame& board, int symbol) : cells_(board, UILineAnimType::SymbolAfter3), symbol_(symbol) {}
  // `wilds`: a grid with 0 in all cells whose symbol can't join. Returns false if no wild has a neighbour.
  bool Join(const Grid& wilds, bool isSeen);
  void Part() { cells_.Set({}); }

  // Call AddLooks and AddTo before Join. They create the pictures of two and of three joined wilds, for a board of
  // three rows, and add them to the board's symbols.
  static void AddLooks(const std::string& machine, int symbol);
  static void AddTo(SlotGame& board, const std::string& machine, int symbol);

 private:
  StickyCells cells_;
  int symbol_;
};
