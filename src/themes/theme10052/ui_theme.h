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

  bool IsSuper() const;  // true if the bet brings better free games
  // Returns how full each balloon is, and the number of lit lamps on the ferris wheel, from the last reply.
  Balloons::Levels Levels() const;
  void MakeRoom(bool hasRoom);  // moves the bottom bar away, to make room for the wheel
  // Empties the bars below the columns, which collect coins in free games, and shows or hides them.
  void ShowBars(bool isSeen);
  void ThrowCoin(Vec3 from, int column, int coins, int tenths);  // the column's bar counts the coins when they arrive
  // Splits a coin into parts with this value.
  void ShowParts(Vec3 of, int count, const std::string& worth, float seconds);
  // Opens rows of the free games' board.
  Task<> OpenRows(int rows, bool isAtOnce);
  int OpenedRows() const { return openRows_; }
  // Updates the signs that show how many bets a coin may be worth, e.g. "1X - 2X". `isNew`: the wheel has just raised
  // these values.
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
