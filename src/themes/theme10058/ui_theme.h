#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10058/define.h"

class JackpotBar;

namespace Theme10058 {

class UITheme_10058 : public MachineView {
 public:
  Ref<JackpotBar> jackpots;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "jpNode"};
  Ref<MachineState> base, free, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void PreviewEffect() override;
  Task<> BigWinEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddBonus(Node& on, SlotGame& board);

void Play(const std::string& sound);

}  // namespace Theme10058
