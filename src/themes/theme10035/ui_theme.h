#pragma once

#include "slot/machine/bet_lock.h"
#include "slot/machine/character.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10035/baskets.h"
#include "themes/theme10035/further_boards.h"

namespace Theme10035 {

class UITheme_10035 : public MachineView {
 public:
  Ref<Baskets> baskets;
  Ref<FurtherBoards> further;

  void Roar(const std::string& motion);  // plays an animation of the lions beside the reels
  void Dim(bool isDark, float seconds);  // darkens all but the lions, on the free games' board
  Task<> DropLions();                    // lions fall down the first reel of the free games' board
  Task<> BigWinEffect() override;
  void ShowPrize(float seconds);  // shows a large crowned lion, with sound

 private:
  Elements<Node> places{*this, "Board{}", FirstFurther + kMaxBoards};
  Elements<Skeleton> lions{*this, "Lion{}", 4};  // the last two belong to the free games
  Element<Node> jpNode{*this, "JpNode"}, tips{*this, "Tips"}, freeTips{*this, "FreeTips"},
      lionWindow{*this, "LionWindow"}, lionColumn{*this, "LionColumn"}, bigPrize{*this, "bigPrize"},
      superLock{*this, "SuperLock"};
  Element<Button> superLockButton{*this, "superLockButton"};
  Ref<MachineState> base, free, wheel;
  Ref<BetLock> lock_;
  std::vector<Character> characters_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Shade(int darkness);
  float darkness_ = 0;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddWheel(Node& on);

}  // namespace Theme10035
