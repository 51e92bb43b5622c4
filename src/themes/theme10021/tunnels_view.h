#pragma once
// The tunnels of each board, and the columns that come down when they swallow coins.

#include "slot/board/slot_game.h"

namespace Theme10021 {

class TunnelsView : public AbstractMonoController {
 public:
  // These and no others. They lie around whatever their cells show.
  void Show(SlotGame& board, const std::vector<Cell>& cells);
  bool Catches(SlotGame& board, int reel);  // whether a coin has landed in one, which then moves

  // `taken`: where a coin goes; the column waits for that.
  using Taken = std::function<Task<>(Ref<Node> coin, int symbol)>;
  Task<> SwallowCoins(SlotGame& board, msg::Sub<Slot2::TWheelInfo> above, Taken taken);
  void Settle(SlotGame& board,
              const msg::Sub<Slot2::TWheelInfo>& above);  // he has seen it: the columns stand as after it

 private:
  struct Mine {
    std::map<Cell, Ref<Node>> rings, holes;
  };
  Task<> Empty(SlotGame& board, Cell tunnel, std::vector<int> above, const Taken& taken);

  std::map<SlotGame*, Mine> mines_;
};

}  // namespace Theme10021
