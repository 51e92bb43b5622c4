#pragma once

#include "slot/board/sticky_cells.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10017/define.h"

namespace Theme10017 {

class Persons;

class UITheme_10017 : public MachineView {
 public:
  Ref<Persons> persons;

  void PullLever();
  void JoinShakes();  // shows each milkshake (a tall wild) as one picture
  void PartShakes();
  void ZoomTo(Vec3 place);
  void ZoomBack();
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "jpNode"}, bigPrize{*this, "bigPrize"}, lever{*this, "Lever"}, tips{*this, "Tips"},
      seatBoard{*this, "SeatBoard"};
  Ref<MachineState> base, respin;
  std::array<std::optional<StickyCells>, 2> shakes_;
  bool isZoomed_ = false;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  Task<> EndTurn(bool isReEnter) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddRespin(Node& on, SlotGame& board);

}  // namespace Theme10017
