#pragma once

#include "engine/skeleton.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/character.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10021/define.h"
#include "themes/theme10021/ring_wheel.h"
#include "themes/theme10021/tunnels_view.h"

class JackpotBar;

namespace Theme10021 {

class UITheme_10021 : public MachineView {
 public:
  Ref<TunnelsView> tunnels;
  Ref<RingWheel> wheel;

  void ShowTunnels(std::int64_t bet);  // shows this bet's tunnels from the last reply
  void OpenLandedTunnels(int reel);    // opens the tunnels that have landed on this reel
  // Lowers the number of spins for which the tunnels stay. After the last spin, removes the tunnels.
  void CountTunnelsDown();
  // Lets the tunnels swallow their coins, and adds the coins to the total win.
  Task<> SwallowCoins(msg::Sub<Slot2::TWheelInfo> above, std::vector<msg::Sub<Slot2::TJpWin>> jackpots);
  Task<> PayJackpot(msg::Sub<Slot2::TJpWin> won);
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", EightRows + 1};
  Element<Node> jpNode{*this, "jpNode"}, tips{*this, "Tips"}, tunnelTimes{*this, "TunnelTimes"},
      wheelNode{*this, "RingWheel"}, preview{*this, "preview"}, bigPrize{*this, "bigPrize"},
      seatBoard{*this, "SeatBoard"};
  Element<Text> textTunnels{*this, "TextTunnels"};
  Element<Skeleton> host{*this, "Host"};
  Element<Button> hostButton{*this, "HostButton"};
  Ref<JackpotBar> jackpots_;
  std::optional<Character> hamster_;
  Ref<MachineState> base, free;
  JackpotWins jackpotsWon_;  // this spin's jackpots
  int left_ = -1;            // number of spins for which the tunnels stay; -1: no tunnels

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void ShowTimes(int left);
  Task<> Take(Ref<Node> coin, int symbol);
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);

// Shows the luck game, which all players at the machine play together. Returns false if the player leaves early.
Task<bool> ShowLuckGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
Task<> CountGoldShare();  // all players share the gold; adds this player's part to the shown win
void CloseLuckGame();

void Play(const std::string& sound);

}  // namespace Theme10021
