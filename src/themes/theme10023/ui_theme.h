#pragma once

#include "slot/machine/staying_wilds.h"
#include "themes/theme10023/fleet.h"

namespace Theme10023 {

class UITheme_10023 : public MachineView {
 public:
  Ref<Fleet> fleet;
  Saucers::Colour FreeColour() const;  // colour of the current free games
  Counts CountsNow() const;            // at the current bet

 private:
  Elements<Node> places{*this, "Board{}", kBoards};
  Element<Node> fleetNode{*this, "Fleet"}, tips{*this, "Tips"}, freeScene{*this, "Scene1"}, preview{*this, "preview"},
      bigPrize{*this, "bigPrize"};
  Ref<MachineState> base;
  Ref<StayingWildSpins> free;
  TimerId lights_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void BoardShown(int board) override;
  void LightReel(int reel, int promise, bool isOn) override;
  void Welcome() override;
  void AwardEffect() override;
  Task<> BigWinEffect() override;
};

MachineState* AddBaseSpins(Node& on);
StayingWildSpins* AddFreeSpins(Node& on);

}  // namespace Theme10023
