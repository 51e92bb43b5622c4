#pragma once

#include "slot/machine/reel_spins.h"
#include "themes/theme10020/define.h"
#include "themes/theme10020/pots.h"

class JackpotBar;

namespace Theme10020 {

class UITheme_10020 : public MachineView {
 public:
  Ref<Patch> patch;
  Ref<Pots> pots;
  Ref<JackpotBar> bar;
  Element<Node> flights{*this, "Flights"};

  Candies::Played Played() const;         // for each pumpkin: true if it has won the current free games
  Candies::Pumpkins PumpkinsNow() const;  // the pumpkins' contents at the current bet
  Task<> ShowCuts();                      // shows which symbols the free games don't have

 private:
  Elements<Node> places{*this, "Board{}", kBoards};
  Element<Node> jpNode{*this, "jpNode"}, patchNode{*this, "Patch"}, bigPrize{*this, "bigPrize"},
      cutStage{*this, "CutStage"};
  Elements<Node> gone{*this, "Gone{}", Candies::kMaxCuts + 1};
  Ref<MachineState> base, free;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void ShowPumpkins();
  Task<> BigWinEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);

}  // namespace Theme10020
