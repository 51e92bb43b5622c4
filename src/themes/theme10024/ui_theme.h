#pragma once

#include "engine/skeleton.h"
#include "slot/board/cell_board.h"
#include "slot/machine/character.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10024/define.h"
#include "themes/theme10024/meters.h"

class JackpotBar;

namespace Slot2 {
struct TCbResult;
struct TJpWin;
}  // namespace Slot2

namespace Theme10024 {

// The transition between the base game, the free games and the respin.
inline const Transition kCurtain{
    .effect = "UITransEffect_10024", .sound = "th10024_snake_transition", .coverTime = 2, .exitTime = 0.833F};

class UITheme_10024 : public MachineView {
 public:
  Ref<Meters> meters;
  Ref<JackpotBar> jackpots;

  CellBoard& Cells(int board) const { return *cells_[std::size_t(board)]; }
  void LightReel(int reel, int rule, bool isOn) override;
  Task<> BigWinEffect() override;
  // Shows how a snake takes the coin. `joins`: seconds until the coin can be added to the total.
  Task<> ShowTaken(Ref<Node> coin, msg::Sub<Slot2::TJpWin> jackpot, float joins);

 private:
  Elements<Node> places{*this, "Board{}", RespinBoard + 1};
  Element<Node> jpNode{*this, "jpNode"}, metersNode{*this, "Meters"}, tips{*this, "Tips"},
      tipsPlate{*this, "TipsPlate"}, seatBoard{*this, "SeatBoard"}, centreLight{*this, "CentreLight"},
      preview{*this, "preview"}, bigPrize{*this, "bigPrize"};
  Element<Skeleton> host{*this, "Host"};
  Element<Button> hostButton{*this, "HostButton"};
  std::vector<Ref<CellBoard>> cells_;
  std::optional<Character> medusa_;
  Ref<MachineState> base, free, respin;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddRespin(Node& on);

// Shows the table-wide game on the whole screen. Returns false if the player has closed a replay.
Task<bool> ShowBallGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
void CloseBallGame();

}  // namespace Theme10024
