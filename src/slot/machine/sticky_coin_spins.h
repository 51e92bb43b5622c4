#pragma once
// Free games in which coins stay on the board. Between spins, the coins move aside, so that the symbols behind them are
// seen.

#include <optional>

#include "slot/board/sticky_cells.h"
#include "slot/machine/free_spins.h"

namespace Slot2 {
struct TPosValInfo;
}

class StickyCoinSpins : public FreeSpins {
 public:
  void KeepOn(SlotGame& board);

  Task<> Enter(StepContext now) override;
  void SpinStart() override;

 protected:
  struct KeptCoins {
    std::vector<msg::Sub<Slot2::TPosValInfo>> all, landed;  // `landed`: only those of this spin
  };
  virtual KeptCoins Kept() const = 0;  // returns the coins in the server's reply
  virtual bool Stays(int symbol) const = 0;
  int HeldBefore() const;  // number of coins from earlier spins
  LineTimes beforeBonus = {.won = 3, .none = 0};

  float FirstLightDelay() const override;
  Task<> BeforeWin(StepContext now) override;
  float PaylineTime(StepContext now) const override;
  Task<> AfterLines(StepContext now) override;
  Task<> ShowKept();  // animates the coins when they have won a feature
  void OnListenEvent() override;

 private:
  void Keep(int reel);
  void Move(Cell at, bool isAside);
  std::optional<StickyCells> held_;
};
