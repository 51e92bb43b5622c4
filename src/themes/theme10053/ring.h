#pragma once
// The small hold-and-spin: eight cells around the train, which gathers what has landed at the end.

#include "slot/board/cell_board.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"

namespace Theme10053 {

class Ring : public AbstractMonoController {
 public:
  void Init(SlotGame& board);
  // By cells around the train, from the upper left on. Ends with all spins seen.
  Task<> Play(std::vector<Grid> boards, KeptPlace<>& place);
  Task<> Gather(std::int64_t bet);
  CellBoard& Cells() { return *cells_; }

 private:
  Element<Node> sum{*this, "RingSum"}, spins{*this, "RingSpins"}, count{*this, "RingCount"};
  Element<Text> textSum{*this, "TextRingSum"}, textSpins{*this, "TextRingSpins"}, textCount{*this, "TextRingCount"};

  Task<> Ready(int shown);  // for the next spin
  void ShowSpins(int left);
  void CountCoins();

  Ref<CellBoard> cells_;
  std::vector<Grid> boards_;
};

// A ring as the cells of a board of three by three, with the train in its middle.
Grid AroundTheTrain(std::span<const int> ring);

}  // namespace Theme10053
