#pragma once

#include "engine/skeleton.h"
#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10039/define.h"

class JackpotBar;

namespace Slot2 {
struct TJpWin;
}

namespace Theme10039 {

class UITheme_10039 : public MachineView {
 public:
  void Dance() { uncle_->Play("play2"); }
  // Shows the jackpot, and adds it to the total win. `isForBags`: true if symbols with money bags have won the jackpot.
  Task<> PayJackpot(msg::Sub<Slot2::TJpWin> won, float seconds, bool isForBags = false);
  void ShowScatters();  // animates the scatters that won free games
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Elements<Skeleton> uncles{*this, "Scene{}/Rim/Host", 2};
  Element<Node> jpNode{*this, "JpNode"}, bigPrize{*this, "bigPrize"}, preview{*this, "preview"};
  Prototype<Node> jpeffect{*this, "jpeffect"};
  Ref<MachineState> base_, free_;
  Ref<JackpotBar> jackpots_;
  std::optional<Character> uncle_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Welcome() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);

}  // namespace Theme10039
