#pragma once
// Frames around cells, and the wilds into which framed cells turn.

#include "slot/board/slot_game.h"
#include "themes/theme10028/define.h"

namespace Theme10028 {

class Frames : public AbstractMonoController {
 public:
  void AddLayerTo(SlotGame& board);  // adds the layer for frames: in front of the reels, behind moving symbols
  // Shows exactly these frames. `pops`: new frames appear with an animation.
  void Show(SlotGame& board, const std::vector<Cell>& cells, bool pops = false);
  // Turns all framed cells wild, and hides their frames until `Show`. A coin or a basket stays visible as a small
  // picture in the corner.
  Task<> TurnWild(SlotGame& board, bool isReEnter);
  // After the paylines, turns the wilds back into coins and baskets.
  Task<> RestoreSymbols(bool isReEnter);
  // Turns the wilds back into the original symbols at once. Then `bring` animates the symbols that have won a feature.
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
