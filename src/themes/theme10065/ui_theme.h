#pragma once

#include "slot/machine/pots_view.h"
#include "themes/theme10065/define.h"

namespace Theme10065 {

class UITheme_10065 : public PotsView {
 public:
  UITheme_10065() : PotsView("10065") {}
  FeaturePots::Levels Levels() const override;
  std::vector<int> Opened() const override;
  int PotOf(int symbol) const override;
  Task<> BigWinEffect() override;
  void LightDinosaur(int reel);
  void DarkenDinosaurs();

 private:
  static constexpr int kReels = 5;
  Elements<Node> places{*this, "Board{}", 4};
  Prototype<Node> lightOfReel{*this, "tingPai"};
  std::vector<ReelLight> dinosaurLights_{kReels, ReelLight(lightOfReel)};
  Element<Node> jpNode{*this, "JpNode"};
  Ref<MachineState> base, free, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  bool IsBonusBoard(int board) const override { return board >= LowBoard; }
  void OnBoardShown(int board) override;
  Fanfare BigWin() const override;
  Fanfare Preview() const override;
  void Welcome() override;
};

// Returns the pots that have won a bonus of this type.
std::vector<int> PotsOf(int bonusType);

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddBonus(Node& on, SlotGame& low, SlotGame& high);

}  // namespace Theme10065
