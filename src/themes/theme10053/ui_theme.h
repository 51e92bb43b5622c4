#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/super_meter.h"
#include "themes/theme10053/define.h"

class JackpotBar;

namespace Theme10053 {

class StayingCells;

class UITheme_10053 : public MachineView {
 public:
  Ref<SuperMeter> lights;
  Ref<JackpotBar> jackpots;
  Ref<StayingCells> staying;

  Task<> PassBy();  // a train crosses the screen

 private:
  Elements<Node> places{*this, "Board{}", 5}, jackpotRows{*this, "Row{}", 5};
  Element<Node> jpNode{*this, "jpNode"}, train{*this, "Train"};
  Ref<MachineState> base, free, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  Task<> BigWinEffect() override;
  void Welcome() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddBonus(UITheme_10053& view);

void Play(const std::string& sound);
void PlayMusic(const std::string& name);  // plays the music of a bonus
constexpr const char* kReelSound = "th10053_reel_stop";
// This sound replaces the music while only one cell of the board is still empty.
void PlayLastCellSound(const std::string& sound);
void EndLastCellSound(const std::string& sound);

}  // namespace Theme10053
