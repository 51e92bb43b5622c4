#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/tall_wilds.h"
#include "themes/theme10025/define.h"
#include "themes/theme10025/wheel.h"

class JackpotBar;

namespace Slot2 {
struct TJpWin;
}

namespace Theme10025 {

class UITheme_10025 : public MachineView {
 public:
  Ref<LanternWheel> wheel;
  Ref<JackpotBar> jackpots;

  int MultiplierAt(std::int64_t bet) const;  // the wheel's multiplier at this bet
  Task<> PutTallWild(bool slides);  // if a part of the tall wild has landed, the wild covers the whole middle reel
  void TakeTallWild();
  Task<> TellJackpot(msg::Sub<Slot2::TJpWin> won, float rests = 0.8F);  // ends `rests` seconds after the dialog
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", LowerBoard + 1};
  Element<Node> jpNode{*this, "jpNode"}, wheelNode{*this, "Wheel"}, tips{*this, "Tips"}, wildStrip{*this, "wildStrip"},
      columnsNode{*this, "Columns"};
  Ref<MachineState> base, free, respin;
  std::optional<TallWilds> wild_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  Task<> EndTurn(bool isReEnter) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddRespin(Node& on);  // call it after the boards are made

// Re-entry: opens the wheel again if the player left before turning it.
Task<> TakeUpWheel(UITheme_10025& theme);

}  // namespace Theme10025
