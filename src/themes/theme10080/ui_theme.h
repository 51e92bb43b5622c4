#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/super_meter.h"
#include "themes/theme10080/define.h"

class JackpotBar;

namespace Theme10080 {

class UITheme_10080 : public MachineView {
 public:
  Ref<SuperMeter> lamps;
  Ref<JackpotBar> jackpots;

  int Lamps() const;  // number of lit lamps

 private:
  Elements<Node> places{*this, "Board{}", 7};
  Elements<Node> rows{*this, "Row{}", 4};  // the jackpots' rows
  Element<Node> jpNode{*this, "jpNode"}, bonusPlace{*this, "BonusPlace"};
  Ref<MachineState> base, free, choice, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  Task<> BigWinEffect() override;
  void ShowPair(int pair);
  void Welcome() override;

  int pair_ = 0;  // the visible pair of jackpots: 0 or 1
  std::array<float, 4> heights_{};
  TimerId turn_{};
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddChoice(Node& on);
MachineState* AddBonus(UITheme_10080& view);

void Play(const std::string& sound);

}  // namespace Theme10080
