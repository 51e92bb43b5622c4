#pragma once
// The leaf frames on a board, and the wilds that their cells turn into.

#include "slot/board/slot_game.h"
#include "themes/theme10028/define.h"

namespace Theme10028 {

class Frames : public AbstractMonoController {
 public:
  void AddLayerTo(SlotGame& board);  // adds the layer for frames: above the reels, below moving symbols
  // Shows exactly these frames. `pops`: new frames appear with an animation.
  void Show(SlotGame& board, const std::vector<Cell>& cells, bool pops = false);
  // Turns all framed cells wild. If a cell has a coin or a basket, the player still sees it: a small picture of it
  // stays in the corner of the cell.
  Task<> TurnWild(SlotGame& board, bool isReEnter);
  // After the paylines, turns the wilds back into the coins and baskets that TurnWild has replaced. Their small
  // pictures grow to full size.
  Task<> RestoreSymbols();
  // Like RestoreSymbols, but for coins or baskets that have won a feature: they are animated while they grow. `bring`:
  // starts their animations.
  void RestoreSymbolsFor(const std::function<void()>& bring);
  void RemoveCorners();  // removes the small pictures of coins and baskets that TurnWild has added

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
