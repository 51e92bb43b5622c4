#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10016/define.h"

class JackpotBar;

namespace Theme10016 {

class UITheme_10016 : public MachineView {
 public:
  Task<> BigWinEffect() override;
  Task<> GrandEffect();

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> spinButtonMask{*this, "spinButtonMask"}, jpNode{*this, "jpNode"}, tips{*this, "Tips"},
      preview{*this, "preview"}, bigPrize{*this, "bigPrize"}, grandPrize{*this, "grandPrize"};
  Ref<MachineState> base, respin;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void AwardEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddRespin(Node& on, SlotGame& board, JackpotBar& jackpots);

void Play(const std::string& sound);

}  // namespace Theme10016
