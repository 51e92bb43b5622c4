#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10056/big_drum.h"
#include "themes/theme10056/define.h"
#include "themes/theme10056/parade.h"
#include "themes/theme10056/tall_board.h"

class JackpotBar;

namespace Theme10056 {

class UITheme_10056 : public MachineView {
 public:
  Ref<BigDrum> drum;
  Ref<Parade> parade;
  Ref<JackpotBar> jackpots;
  std::optional<TallBoard> tall;

  void SpinStarts();
  static void EndVoice();               // ends the voice that announces an anticipation
  void ShowPlace(int level, int rows);  // shows the free games' background
  Task<> ShowPreview();                 // announces a large win or a feature
  Task<> BigWinEffect() override;
  void WhirlIn(float delay);  // the machine appears with an animation, after `delay` seconds
  // Highlights the symbols that have won free games, and rings a bell.
  Task<> ShowRosettes();
  // Removes the scatters' win from `ways`, because `ShowRosettes` shows this win separately.
  void TakeRosettes(std::vector<msg::Sub<Slot2::TWinWays>>& ways);

 private:
  Elements<Node> places{*this, "Board{}", 2}, drumPlaces{*this, "DrumPlace{}", 2};
  Element<Node> jpNode{*this, "JpNode"}, bigDrum{*this, "BigDrum"}, drumLamps{*this, "DrumLamps"},
      littleDrum{*this, "LittleDrum"}, drumFlights{*this, "DrumFlights"}, marching{*this, "Parade"},
      preview{*this, "preview"}, bigPrize{*this, "bigPrize"}, frame{*this, "TallFrame"};
  Element<Image> place{*this, "FreePlace"};
  Element<Node> sideHost{*this, "SideHost"};
  Element<Image> sideDrum{*this, "SideDrum"}, prizeDrum{*this, "PrizeDrum"};
  Element<Text> superName{*this, "JpNode/Tier4"};
  Ref<MachineState> base, free, choice, pick;
  std::vector<Cell> rosettes_;
  int level_ = 1;  // selects the picture in the big-win celebration after free games
  bool hasSpoken_ = false;
  bool isFree_ = false;  // true while the free games' board is shown

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override { StartRoutine(ShowPreview()); }
  void LightReel(int reel, int rule, bool isOn) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddChoice(Node& on);
MachineState* AddPick(Node& on);

void Play(const std::string& sound);

}  // namespace Theme10056
