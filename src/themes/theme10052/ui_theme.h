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

  bool IsSuper() const;                                          // the bet brings better free games
  Balloons::Levels Levels() const;                               // as the server last said
  void MakeRoom(bool hasRoom);                                   // for the wheel, where the lower bar was
  void ShowBars(bool isSeen);                                    // with what the free game begins with: nothing
  void ThrowCoin(Vec3 from, int column, int coins, int tenths);  // its bar counts what arrives
  void ShowParts(Vec3 of, int count, const std::string& worth, float seconds);  // of a coin, each with what it is worth
  // The free games' board: so many of its rows are open.
  Task<> OpenRows(int rows, bool isAtOnce);
  int OpenedRows() const { return openRows_; }
  void ShowBooster(bool isNew);  // how much coins are worth there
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
  void BoardShown(int board) override;
  void Welcome() override;
  std::int64_t SuperFrom() const;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);

void Play(const std::string& sound);
void PlayLanded(const SlotGame& board, int reel);  // its coins, and the wheel's symbol

}  // namespace Theme10052
