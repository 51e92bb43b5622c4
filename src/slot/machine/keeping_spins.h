#pragma once
// Free games in which coins stay on the board. While the reels turn they stand in their cells; between spins those of
// earlier ones make room for the symbols below. A bonus that they bring takes them with it.

#include <optional>

#include "slot/board/held_cells.h"
#include "slot/machine/free_spins.h"

namespace Slot2 {
struct TPosValInfo;
}

class KeepingSpins : public FreeSpins {
 public:
  void KeepOn(SlotGame& board);

  Task<> Enter(Moment now) override;
  void SpinStart() override;

 protected:
  struct KeptCoins {
    std::vector<msg::Sub<Slot2::TPosValInfo>> all, landed;  // the latter in this spin
  };
  virtual KeptCoins Kept() const = 0;  // as the server says
  virtual bool Stays(int symbol) const = 0;
  int HeldBefore() const;  // this spin
  LinesSeen beforeBonus = {.won = 3, .none = 0};

  Task<> BeforeWin(Moment now) override;
  float LinesFor(Moment now) const override;
  Task<> AfterLines(Moment now) override;
  Task<> ShowKept();  // they have brought something
  void OnListenEvent() override;

 private:
  void Keep(int reel);
  void Move(Cell at, bool isAside);
  std::optional<HeldCells> held_;
};
