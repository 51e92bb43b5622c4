#pragma once
// Joins neighbouring wilds on a reel into one tall wild, until the next spin.

#include "slot/board/sticky_cells.h"

class MergedWilds {
 public:
  MergedWilds(SlotGame& board, int symbol) : cells_(board, UILineAnimType::SymbolAfter3), symbol_(symbol) {}
  // Joins wilds in neighbouring rows of a reel into one tall wild. Returns false if there are none to join.
  //  - wilds: the board, with 0 in all cells without a wild
  //  - isSeen: true if the tall wilds grow with an animation
  bool Join(const Grid& wilds, bool isSeen);
  void Part() { cells_.Set({}); }

  // Add the pictures of tall wilds to a board of three rows. Call both functions before Join.
  static void AddLooks(const std::string& machine, int symbol);
  static void AddTo(SlotGame& board, const std::string& machine, int symbol);

 private:
  StickyCells cells_;
  int symbol_;
};
