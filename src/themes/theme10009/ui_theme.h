#pragma once

#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10009/define.h"

class JackpotBar;

namespace Theme10009 {

class UITheme_10009 : public MachineView {
 public:
  Task<> AnnounceJackpot(int jackpot);
  void HideGreeting();  // removes the greeting, with the first spin
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Elements<Skeleton> hosts{*this, "Host{}", 2};
  Element<Button> hostButton{*this, "HostButton"};
  Element<Node> spinButtonMask{*this, "spinButtonMask"}, jpNode{*this, "JpNode"}, bigPrize{*this, "bigPrize"},
      greeting{*this, "Greeting"}, announced{*this, "Announced"};
  Element<Image> announcedCoin{*this, "AnnouncedCoin"};
  Element<Text> announcedWords{*this, "AnnouncedWords"};
  Ref<JackpotBar> jackpots;
  std::vector<Character> dolls;  // the figure beside the reels of the base game, and that of the free games
  bool isGreeted = false;
  double restsUntil = 0;  // game time until which taps on the figure are ignored
  Ref<MachineState> base, free, respins;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on, SlotGame& board);
MachineState* AddRespins(Node& on, SlotGame& board);

}  // namespace Theme10009
