#pragma once
// Shows tunnels: cells that swallow coins.

#include "slot/board/slot_game.h"

namespace Theme10021 {

class TunnelsView : public AbstractMonoController {
 public:
  // Shows tunnels on these cells, and removes all other tunnels.
  void Show(SlotGame& board, const std::vector<Cell>& cells);
  void Open(SlotGame& board, Cell at);      // adds a tunnel
  bool Catches(SlotGame& board, int reel);  // true if a coin has landed in a tunnel; animates the tunnel

  // Called for each coin that disappears in a tunnel. When the call has ended, the symbols above the tunnel fall down.
  using Taken = std::function<Task<>(Ref<Node> coin, int symbol)>;
  Task<> SwallowCoins(SlotGame& board, msg::Sub<Slot2::TWheelInfo> above, Taken taken);
  // For re-entry: shows the reels after the tunnels have swallowed their coins.
  void Settle(SlotGame& board, const msg::Sub<Slot2::TWheelInfo>& above);

 private:
  struct Mine {
    std::map<Cell, Ref<Node>> rings, holes;
  };
  Task<> Empty(SlotGame& board, Cell tunnel, std::vector<int> above, const Taken& taken);

  std::map<SlotGame*, Mine> mines_;
};

}  // namespace Theme10021
