#pragma once
// A small board of the bonus: eight cells spin around a train, and the coins that land stay.

#include "engine/ui.h"
#include "slot/board/cell_board.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"

namespace Theme10053 {

class Ring : public AbstractMonoController {
 public:
  void Init(SlotGame& board);
  // Shows the board after spin number `shown`. `boards`: the three by three cells after each spin.
  void Show(std::vector<Grid> boards, int shown);
  // Waits for START, then plays all spins.
  Task<> Play(std::vector<Grid> boards, SavedProgress<>& place);
  Task<> Gather(std::int64_t bet);             // adds up the coins and shows the sum
  Task<> Leave(std::function<Node*()> train);  // the sum flies to the symbol that has started this game
  CellBoard& Cells() { return *cells_; }

 private:
  Element<Node> sum{*this, "RingSum"}, spins{*this, "RingSpins"}, count{*this, "RingCount"};
  Element<Button> buttonStart{*this, "ButtonStartRing"}, buttonStop{*this, "sBonusStopButton"};
  Element<Text> textSum{*this, "TextRingSum"}, textSpins{*this, "TextRingSpins"}, textCount{*this, "TextRingCount"};

  Task<> Landed(int shown);
  void Turn(int shown);  // starts the next spin
  void ShowSpins(int left);
  void CountCoins();

  Ref<CellBoard> cells_;
  std::vector<Grid> boards_;
};

// Returns a board of three by three cells. `ring`: the eight outer cells, clockwise from the upper left.
Grid AroundTheTrain(std::span<const int> ring);

}  // namespace Theme10053
