#pragma once

#include "slot/machine/machine_view.h"
#include "slot/machine/table_meter.h"
#include "themes/theme10011/define.h"

namespace Theme10011 {

class UITheme_10011 : public MachineView {
 public:
  void CoverReels(bool isReEnter);
  Task<> Covered(bool isReEnter);
  Task<> CollectCoins();  // lets the base game's coins fly into the meter

 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> jpNode{*this, "jpNode"}, tips{*this, "Tips"}, sign{*this, "Name"}, host{*this, "Host"},
      tableMeter{*this, "TableMeter"}, lockLayer{*this, "LockLayer"}, spinButtonMask{*this, "spinButtonMask"};
  Ref<TableMeter> meter;
  Ref<MachineState> base, free, respins;
  std::optional<Task<>> curtain_;
  // True if the base game's coins still have to fly into the meter, after the respins.
  bool areCoinsPending_ = false;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  Task<> EndTurn(bool isReEnter) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddRespins(Node& on, SlotGame& board);
bool HasSeenRespins();  // true if the player has seen all respins of this turn

// What the wheel wins. The wheel looks like two reels: one with amounts of coins, one with jackpots.
struct WheelPrize {
  std::vector<std::int64_t> coins;  // amounts that roll by
  std::int64_t won = 0;
  int jackpot = 0;
  std::function<Task<>()> tells;  // shows the dialog of the won jackpot
};
Task<> TurnWheel(WheelPrize prize);

// Plays the table-wide game. Returns the player's win.
Task<std::int64_t> PlayStorm(Ref<TableMeter> meter, TableMeter::Result game);

void Play(const std::string& sound);

}  // namespace Theme10011
