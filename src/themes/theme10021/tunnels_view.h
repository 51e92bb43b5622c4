#pragma once
// The tunnels of each board. A tunnel swallows the coins that land in its cell, and the symbols above it fall.

#include "slot/board/slot_game.h"

namespace Theme10021 {

class TunnelsView : public AbstractMonoController {
 public:
  // Shows tunnels on exactly these cells, around their symbols.
  void Show(SlotGame& board, const std::vector<Cell>& cells);
  void Open(SlotGame& board, Cell at);      // adds a tunnel
  bool Catches(SlotGame& board, int reel);  // true if a coin has landed in a tunnel; animates the tunnel

  // Called for each coin that a tunnel swallows, to let the coin fly away. When the task that this function returns has
  // ended, the symbols above the tunnel fall.
  using Taken = std::function<Task<>(Ref<Node> coin, int symbol)>;
  Task<> SwallowCoins(SlotGame& board, msg::Sub<Slot2::TWheelInfo> above, Taken taken);
  // For re-entry: shows the reels as they are after the tunnels have swallowed their coins, without animation.
  void Settle(SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& above);

 private:
  struct Mine {
    std::map<Cell, Ref<Node>> rings, holes;
  };
  Task<> Empty(SlotGame& board, Cell tunnel, std::vector<int> above, const Taken& taken);

  std::map<SlotGame*, Mine> mines_;
};

}  // namespace Theme10021
