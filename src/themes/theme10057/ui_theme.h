#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/super_meter.h"
#include "themes/theme10057/colour_meters.h"
#include "themes/theme10057/prize_bar.h"

class JackpotBar;

namespace Theme10057 {

class UITheme_10057 : public MachineView {
 public:
  Ref<ColourMeters> meters;
  Ref<PrizeBar> prizes;
  Ref<JackpotBar> jackpots;
  Ref<SuperMeter> super;

  void MoveBars(bool away);
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "JpNode"}, meterNode{*this, "Meters"};
  Ref<MachineState> base, free;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void Welcome() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);

void Play(const std::string& sound);

}  // namespace Theme10057
