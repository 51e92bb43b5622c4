#pragma once

#include "slot/machine/reel_spins.h"
#include "themes/theme10000/define.h"

class JackpotBar;

namespace Theme10000 {

// The machine's screen: UITheme_10000.layout with its boards, jackpots and states.
class UITheme_10000 : public MachineView {
 public:
  Ref<JackpotBar> jackpots;

 private:
  // Board0: base game; Board1: free games.
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> jpNode{*this, "jpNode"};
  Ref<MachineState> base, free;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
};

}  // namespace Theme10000
