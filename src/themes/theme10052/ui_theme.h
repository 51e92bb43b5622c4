#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/reel_windows.h"
#include "themes/theme10052/balloons.h"
#include "themes/theme10052/bars.h"
#include "themes/theme10052/wheel.h"

class JackpotBar;

namespace Theme10052 {

class UITheme_10052 : public MachineView {
 public:
  Ref<Balloons> balloons;
  Ref<Bars> bars;
  Ref<JackpotBar> jackpots;
  FairWheel& Wheel() { return *fairWheel_; }

  bool IsSuper() const;  // true if the bet is high enough for better free games
  // Returns the levels of the balloons and of the ferris wheel, from the last reply.
  Balloons::Levels Levels() const;
  void MakeRoom(bool hasRoom);  // hides the bottom bar, so that the wheel has room
  // Empties the bars that collect coins below the columns, and shows or hides them.
  void ShowBars(bool isSeen);
  void ThrowCoin(Vec3 from, int column, int coins, int tenths);  // throws coins into the bar below a column
  // Shows how a coin bursts into `count` coins. `worth`: the text on each of them.
  void ShowParts(Vec3 of, int count, const std::string& worth, float seconds);
  Task<> OpenRows(int rows, bool isAtOnce);
  int OpenedRows() const { return openRows_; }
  // Shows the range of the coins' values, e.g. "1X - 2X". `isNew`: the values have just been raised.
  void ShowBooster(bool isNew);
  Task<> BigWinEffect() override;
  Element<Node> bigPrize{*this, "bigPrize"};

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> jpNode{*this, "jpNode"}, balloonsNode{*this, "Balloons"}, balloonFlights{*this, "BalloonFlights"},
      barsNode{*this, "Bars"}, wheelNode{*this, "WheelRoom"}, frame{*this, "Frame"}, booster{*this, "Booster"},
      superLock{*this, "SuperLock"}, superTip{*this, "SuperTip"};
  Element<Button> superButton{*this, "SuperBtn"};
  Element<Image> ringFace{*this, "RingWheel"}, freeFace{*this, "FreeWheelFace"};
  Elements<Text> boosterTxts{*this, "BoosterText{}", 3};
  Ref<MachineState> base, free;
  std::optional<FairWheel> fairWheel_;
  std::optional<ReelWindows> windows_;
  int openRows_ = 0;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void Welcome() override;
  std::int64_t SuperFrom() const;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);

void Play(const std::string& sound);
void PlayLanded(const SlotGame& board, int reel);  // landing sounds of coins and wheel symbols

}  // namespace Theme10052
