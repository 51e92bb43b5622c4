#pragma once
// Marked cells of the free games' board, which stay marked until the games are over. They spin on a board of their own,
// above the reels. They stop last, all on the same symbol, which then appears on the reels, too.

#include "slot/board/cell_board.h"

namespace Theme10053 {

class StayingCells : public AbstractMonoController {
 public:
  void Lay(SlotGame& below, SlotGame& above);
  void Set(const Grid& stays);  // `stays`: 1 for each marked cell
  void Add(Cell at);
  bool Has(Cell at) const { return all_.contains(at); }
  void Show(bool isShown) { frames->SetActive(isShown); }

  void Turn();
  // ends the spin of the marked cells; `symbols`: the symbol on which each of them stops, 0 for all other cells
  Task<> Land(Grid symbols);

 private:
  Element<Node> frames{*this, "Frames"};

  Task<> Spin();
  void Frame(Cell at, bool isSeen);
  void ShowOnReels(Cell at, int symbol);

  Ref<SlotGame> below_, above_;
  Ref<CellBoard> cells_;
  std::map<Cell, Ref<Node>> plates_, frames_;
  std::set<Cell> all_;
  Grid symbols_;
  bool isTurning_ = false, mayLand_ = false;
};

}  // namespace Theme10053
