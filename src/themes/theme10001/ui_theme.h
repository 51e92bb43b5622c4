#pragma once

#include "engine/skeleton.h"
#include "slot/machine/reel_spins.h"
#include "themes/theme10001/define.h"
#include "themes/theme10001/ui_collect.h"

namespace Theme10001 {

class UITheme_10001 : public MachineView {
 public:
  Ref<UICollect_10001> meter;
  // Opens the rows for which the player has won boosters.
  Task<> OpenRows();
  ReelLight& LightOf(int rule) override;

 private:
  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  Task<> BigWinEffect() override;
  void LoadBoard(SpinBoardType type);

  Element<Node> role{*this, "role"}, TranCollect{*this, "TranCollect"}, freeMessageNode{*this, "freeMessageNode"},
      liziFall{*this, "liziFall"}, ReelCoinFlyLayer{*this, "ReelCoinFlyLayer"}, ButtonMask{*this, "ButtonMask"},
      free_bgRoot{*this, "free_bgRoot"}, bonus_bgRoot{*this, "bonus_bgRoot"};
  Element<Text> TextPiggy{*this, "TextPiggy"};
  Elements<Node> boards{*this, "Board{}", kBoardCount}, reelBgList{*this, "reelBg{}", kBoardCount};
  // Locks on closed rows. Boards with six rows use the first three locks, boards with four rows the last one.
  Elements<Skeleton> lockList{*this, "lock{}", 4};
  Prototype<Node> tingPaiJackpot{*this, "tingPaiJackpot"};

  Ref<MachineState> base_, free_, map_, wheel_;
  ReelLight jackpotLight_{tingPaiJackpot};
  int seen_ = -1;  // the board that was shown last
};

MachineState* AddBaseSpins(Node& view);
MachineState* AddFreeSpins(Node& view);
MachineState* AddMapSpins(Node& view);
MachineState* AddWheel(Node& view);

}  // namespace Theme10001
