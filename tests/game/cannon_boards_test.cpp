// The bonus of machine 10015 is played on several small boards. Tests a re-entry after one of these boards has
// finished.

#include "machine_fixture.h"
#include "slot/board/cell_board.h"

struct CannonBoards_10015 : MachineFixture {
  CannonBoards_10015() : MachineFixture("1015") {}
  void UntilRedIsOver() {
    AdvanceUntil([&] { return game.Sees("Words0") && game.Text("Words0") == "FINISHED"; });
  }
  int OpenCellsOfRed() { return game.Find("Board1").GetBelow<CellBoard>()->OpenCells(); }
};

TEST_F(CannonBoards_10015, AFinishedBoardKeepsItsCoinsAfterReentry) {
  Wish("full respin 1 3");
  game.Tap("ButtonSpin");
  UntilRedIsOver();
  const int open = OpenCellsOfRed();
  Leave();
  GoIn();
  UntilRedIsOver();
  EXPECT_EQ(OpenCellsOfRed(), open);
}
