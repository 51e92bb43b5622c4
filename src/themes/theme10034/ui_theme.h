#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10034/define.h"

class JackpotBar;

namespace Theme10034 {

class UITheme_10034 : public MachineView {
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "jpNode"}, tips{*this, "Tips"};
  Ref<MachineState> base, free, respin;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  Task<> BigWinEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddRespin(Node& on, SlotGame& board, JackpotBar& jackpots);

void Play(const std::string& sound);
void Smash(SlotGame& board, Vec3 at, float size);  // shows a burst in front of the reels
Task<> CoverReels();                               // the transition into a feature

}  // namespace Theme10034
