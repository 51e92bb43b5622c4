#pragma once

#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10006/define.h"
#include "themes/theme10006/meters.h"

class JackpotBar;

namespace Theme10006 {

class UITheme_10006 : public MachineView {
 public:
  Ref<JackpotBar> jackpots;
  Meters& TheMeters() const { return *meters; }
  void MoveBars(bool areHidden);  // slides both bars off the screen, or back

 private:
  Elements<Node> places{*this, "Board{}", 3}, scenes{*this, "Scene{}", 2};
  Element<Node> jpNode{*this, "JpNode"}, collectNode{*this, "CollectNode"}, spinButtonMask{*this, "spinButtonMask"};
  Ref<Meters> meters;
  std::vector<Character> dragons;  // one dragon for each scene
  Ref<MachineState> base, free, respins, match;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  Task<> BigWinEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on, SlotGame& board);
MachineState* AddRespins(Node& on, SlotGame& board);
MachineState* AddMatch(Node& on);

}  // namespace Theme10006
