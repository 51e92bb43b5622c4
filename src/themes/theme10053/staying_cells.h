#pragma once
// Cells that stay marked until the free games are over. They spin in front of the reels, and all stop on the same
// symbol.

#include "slot/board/cell_board.h"
#include "ui/panels/panel_transitions.h"

namespace Theme10053 {

class StayingCells : public AbstractMonoController {
 public:
  void Lay(SlotGame& below, SlotGame& above);
  void Set(const Grid& stays);  // `stays`: 1 for each cell that gets a frame, else 0
  void Add(Cell at);
  bool Has(Cell at) const { return all_.contains(at); }
  void Show(bool isShown) { ShowSoftly(*frames, isShown); }

  void Turn();
  // Stops the cells with a frame, which turn separately from the reels. `symbols`: their symbols; 0 for cells without a
  // frame.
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
