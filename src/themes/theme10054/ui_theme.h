#pragma once

#include "slot/machine/feature_dialog.h"
#include "slot/machine/pots_view.h"
#include "themes/theme10054/define.h"

namespace Theme10054 {

class UITheme_10054 : public PotsView {
 public:
  UITheme_10054() : PotsView("10054") {}
  FeaturePots::Levels Levels() const override;
  std::vector<int> Opened() const override;
  int PotOf(int symbol) const override;
  void ResumeFreeMusic() const;  // starts the free games' music again after a bonus

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Ref<MachineState> base, free, stone, pick;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  bool IsBonusBoard(int board) const override { return board == StoneBoard; }
  void OnBoardShown(int board) override;
  Fanfare Preview() const override { return {{"6_preview", "reward_tips"}, 3.33F}; }
  void Welcome() override;
};

// The transition from each feature to the base game.
inline const Transition kBackTransition = {
    .effect = "Effect_10054_ZC2", .sound = "th10054_full_transition", .coverTime = 1.5F, .exitTime = 0.5F};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddStoneBonus(Node& on, SlotGame& board);
MachineState* AddPick(Node& on);

}  // namespace Theme10054
