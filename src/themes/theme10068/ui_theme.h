#pragma once

#include "slot/machine/pots_view.h"
#include "themes/theme10068/define.h"

namespace Theme10068 {

class UITheme_10068 : public PotsView {
 public:
  UITheme_10068() : PotsView(kMachine) {}
  FeaturePots::Levels Levels() const override;
  std::vector<int> Opened() const override;
  int PotOf(int symbol) const override;
  Task<> BigWinEffect() override { co_return; }
  Task<> EndTurn(bool isReEnter) override;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Ref<MachineState> base, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  bool IsBonusBoard(int board) const override { return board != BaseBoard; }
  void PreviewEffect() override;
  void Welcome() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddBonus(MachineView& view);

void Play(const std::string& sound);

}  // namespace Theme10068
