#pragma once

#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10003/define.h"

namespace Theme10003 {

class UITheme_10003 : public MachineView {
 public:
  // Animates the figure beside the reels.
  void Greet();

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> jpNode{*this, "JpNode"}, preview{*this, "preview"}, bigPrize{*this, "bigPrize"};
  Element<Skeleton> spPerson{*this, "Scene0/Rim/Host"};
  Element<Button> presonClick{*this, "presonClick"};
  Prototype<Node> pbTingPaiBG{*this, "pbTingPaiBG"};
  ReelLight lockLight_{pbTingPaiBG};
  Ref<MachineState> base_, free_, heist_;
  std::optional<Character> person_;
  bool canClickPerson_ = true;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  ReelLight& LightOf(int rule) override;
  void OnListenEvent() override;
  void PreviewEffect() override;
  Task<> BigWinEffect() override;
};

Task<> RingAfterReentry();  // the bell for a feature that was won before re-entry

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on, SlotGame& board);
MachineState* AddHeist(Node& on);

}  // namespace Theme10003
