#pragma once
// The leaf frames on a board, and the wilds that their cells turn into.

#include "slot/board/slot_game.h"
#include "themes/theme10028/define.h"

namespace Theme10028 {

class Frames : public AbstractMonoController {
 public:
  void AddLayerTo(SlotGame& board);  // adds the layer for frames: above the reels, below moving symbols
  void Show(SlotGame& board, const std::vector<Cell>& cells, bool pops = false);  // replaces the frames shown before
  // Turns all framed cells wild. Coins and baskets in them shrink into a corner of their cell.
  Task<> TurnWild(SlotGame& board, bool isReEnter);
  Task<> RestoreSymbols();  // lets the coins and baskets grow to full size again, over the wilds
  // Puts the coins and baskets back on the reels at once, then calls `bring`, which may animate them. The player sees
  // them grow out of their cell's corner, into which `TurnWild` has shrunk them.
  void RestoreSymbolsFor(const std::function<void()>& bring);
  void RemoveCorners();  // removes the small symbols in the corners

 private:
  struct Corner {
    int symbol = 0;
    Ref<Node> small;
  };
  Node& LayerOf(const SlotGame& board) const { return *board.LineAnim()->node->Find("Frames"); }

  Ref<SlotGame> board_;
  std::map<Cell, Ref<Node>> frames_;
  std::map<Cell, Corner> corners_;
};

}  // namespace Theme10028
