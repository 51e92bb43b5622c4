#pragma once

#include "slot/machine/sticky_wilds.h"
#include "themes/theme10023/fleet.h"

namespace Theme10023 {

class UITheme_10023 : public MachineView {
 public:
  Ref<Fleet> fleet;
  bool isSaucerLoaded = false;         // true after re-entry, until a saucer has dropped the free spin's wilds again
  Saucers::Colour FreeColour() const;  // colour of the saucer that has won the current free games
  Counts CountsNow() const;            // number of wilds that each saucer has counted at the current bet

 private:
  Elements<Node> places{*this, "Board{}", kBoards};
  Element<Node> fleetNode{*this, "Fleet"}, tips{*this, "Tips"}, freeScene{*this, "Scene1"}, preview{*this, "preview"},
      bigPrize{*this, "bigPrize"};
  Ref<MachineState> base;
  Ref<StickyWildSpins> free;
  TimerId lights_;
  bool isWelcomed_ = false;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void LightReel(int reel, int rule, bool isOn) override;
  void Welcome() override;
  Task<> EndTurn(bool isReEnter) override;
  void PreviewEffect() override;
  Task<> BigWinEffect() override;
};

MachineState* AddBaseSpins(Node& on);
StickyWildSpins* AddFreeSpins(Node& on);

}  // namespace Theme10023
