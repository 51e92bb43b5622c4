#pragma once
// The small hold-and-spin: eight cells around the train, which gathers what has landed at the end.

#include "engine/ui.h"
#include "slot/board/cell_board.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"

namespace Theme10053 {

class Ring : public AbstractMonoController {
 public:
  void Init(SlotGame& board);
  // By cells around the train, from the upper left on. Begins with a press, and ends with all spins seen.
  Task<> Play(std::vector<Grid> boards, KeptPlace<>& place);
  Task<> Gather(std::int64_t bet);             // it goes on showing the sum
  Task<> Leave(std::function<Node*()> train);  // the sum flies there, once that can be seen
  CellBoard& Cells() { return *cells_; }

 private:
  Element<Node> sum{*this, "RingSum"}, spins{*this, "RingSpins"}, count{*this, "RingCount"};
  Element<Button> buttonStart{*this, "ButtonStartRing"}, buttonStop{*this, "sBonusStopButton"};
  Element<Text> textSum{*this, "TextRingSum"}, textSpins{*this, "TextRingSpins"}, textCount{*this, "TextRingCount"};

  Task<> Landed(int shown);
  void Turn(int shown);  // the next spin begins
  void ShowSpins(int left);
  void CountCoins();

  Ref<CellBoard> cells_;
  std::vector<Grid> boards_;
};

// A ring as the cells of a board of three by three, with the train in its middle.
Grid AroundTheTrain(std::span<const int> ring);

}  // namespace Theme10053
