#pragma once
// The frames on the boards, and what their cells turn into.

#include "slot/board/slot_game.h"
#include "themes/theme10028/define.h"

namespace Theme10028 {

class Frames : public AbstractMonoController {
 public:
  void LieOn(SlotGame& board);                                                    // above its reels, below what moves
  void Show(SlotGame& board, const std::vector<Cell>& cells, bool pops = false);  // these and no others
  // All cells turn wild. Coins and baskets among them stay in a corner.
  Task<> TurnWild(SlotGame& board, bool isReEnter);
  Task<> BringBack();  // those coins and baskets
  // At once; what `bring` makes of them grows out of its corner.
  void BringBackFor(const std::function<void()>& bring);
  void Forget();  // the reels begin to turn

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
