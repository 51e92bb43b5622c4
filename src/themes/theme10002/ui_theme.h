#pragma once

#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/sticky_wilds.h"
#include "themes/theme10002/define.h"
#include "themes/theme10002/map.h"

class JackpotBar;

namespace Theme10002 {

enum Promises { Moons, Wilds };  // symbols for which a reel can turn longer; moons are the scatters

class UITheme_10002 : public MachineView {
 public:
  Ref<RedcapMeter> meter;
  Ref<JackpotBar> jackpots;
  // Wilds of the last respin, which the base game's board shows until the next spin's result.
  std::optional<StickyWilds> respinWilds;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "JpNode"}, meterNode{*this, "Meter"}, preview{*this, "preview"},
      bigPrize{*this, "bigPrize"}, spinButtonMask{*this, "spinButtonMask"};
  Elements<Skeleton> wolves{*this, "Scene{}/Rim/Host", 3};
  Element<Button> btn_wolf{*this, "btn_wolf"};
  Prototype<Node> pbWildTingPai{*this, "pbWildTingPai"};
  ReelLight wildLight_{pbWildTingPai};
  Ref<MachineState> base_, free_, house_, respins_, pies_;
  std::optional<Character> wolf_;  // the wolf beside the current board

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  ReelLight& LightOf(int rule) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  Task<> BigWinEffect() override;
};

Task<> ShowTriggerWilds(SlotGame& board);  // animates the wilds that have won the respins

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on, SlotGame& board);
MachineState* AddHouseSpins(Node& on, SlotGame& board);
MachineState* AddRespins(Node& on, SlotGame& board);
MachineState* AddPieStep(Node& on);

}  // namespace Theme10002
