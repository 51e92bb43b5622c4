#pragma once

#include "engine/skeleton.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10005/map.h"

namespace Theme10005 {

class UITheme_10005 : public MachineView {
 public:
  Ref<WitchMeter> meter;
  Ref<JackpotBar> jackpots;
  // Above each column what it still has; whether one has just filled up.
  bool ShowColumns(const std::array<Column, kReels>& columns, bool isNew);

 private:
  Elements<Node> places{*this, "Board{}", int(std::size(kSetups))}, closed{*this, "Closed{}", kReels},
      full{*this, "Full{}", kReels};
  Elements<Text> spins{*this, "Spins{}", kReels};
  Element<Node> jpNode{*this, "JpNode"}, meterNode{*this, "Meter"};
  Ref<MachineState> base_, free_, bonus_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void BoardShown(int board) override { meterNode->SetActive(board == BaseBoard); }
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddBonus(Node& on, SlotGame& board);

}  // namespace Theme10005
