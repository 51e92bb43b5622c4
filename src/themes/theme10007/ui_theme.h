#pragma once

#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/table_meter.h"
#include "themes/theme10007/define.h"

namespace Theme10007 {

std::int64_t WorthOf(int symbol, std::int64_t bet);  // worth of a fish or a credit

class UITheme_10007 : public MachineView {
 public:
  Task<> CollectCredits() { return meter->Collect(Board(), Fishing::IsCredit); }  // landed credits fly into the meter
  void ThrowHook();                                                               // the cat throws the hook
  Task<> Announce();

 private:
  Elements<Node> places{*this, "Board{}", 2}, hosts{*this, "Scene{}", 2}, splashes{*this, "Splash{}", 2};
  Element<Node> jpNode{*this, "JpNode"}, preview{*this, "preview"}, freeHook{*this, "FreeHook"},
      tableMeter{*this, "Meter"}, spinButtonMask{*this, "spinButtonMask"};
  Ref<TableMeter> meter;
  std::vector<Character> cats;  // one cat for each scene
  Ref<MachineState> base, free, bonus;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  Task<> BigWinEffect() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddCatch(MachineView& view);
void AddPurse(Node& on);  // adds a purse with coins beside the reels; the purse stays until the player takes it

}  // namespace Theme10007
