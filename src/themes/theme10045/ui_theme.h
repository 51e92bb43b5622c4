#pragma once

#include "slot/machine/pots_view.h"
#include "themes/theme10045/define.h"

namespace Theme10045 {

class UITheme_10045 : public PotsView {
 public:
  UITheme_10045() : PotsView(kMachine) {}
  FeaturePots::Levels Levels() const override;
  std::vector<int> Opened() const override;
  int PotOf(int symbol) const override;
  // True for the super bonus, which has the koi, the dragon and the tiger together.
  bool IsSuper() const;
  Task<> ShowSuper();  // announces the super bonus, until its board is shown

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> superWon{*this, "superWon"};
  Ref<MachineState> base, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  bool IsBonusBoard(int board) const override { return board == BonusBoard; }
  bool HasPots(int) const override { return true; }  // also in the bonus, where the keepers move when their coins act
  void OnBoardShown(int board) override;
  Fanfare BigWin() const override { return {{"reward_transition"}, 3}; }
  Fanfare Preview() const override { return {{"reward_tips"}, kPreviewTime}; }
  void Welcome() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddBonus(Node& on, SlotGame& board);

void Play(const std::string& sound);

}  // namespace Theme10045
