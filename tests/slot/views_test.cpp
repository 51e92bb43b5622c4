// Tests what is drawn around the reels, such as paylines and the pay table.

#include "board_fixture.h"
#include "slot/config/config_rows.h"
#include "slot/events/board.h"
#include "slot/machine/ui_pay_table.h"
#include "slot/systems/turn.h"
#include "slot/views/win_line_light.h"

namespace {

struct Views : BoardFixture {};

// A machine can show a part of a board as a board of its own, with its own paylines.
TEST_F(Views, AWinningLineIsDrawnOverItsOwnReels) {
  MakeBoard(6);
  std::vector<BaseLineWinConfig> lines(1);
  lines[0] = {.lineId = 1, .lineInfo = {1, 1, 1}, .linePos = {3, 4, 5}};
  board->ApplyWinLine(lines);
  board->Lines = {{.LineID = 1, .ServerSlots = {{3, 1}, {4, 1}, {5, 1}}}};
  WinLineLight::AddTo(*board);
  SlotGame::instance = board;
  GameApp::Interface().SendEvent(ShowLineEvent{.LineId = 1, .IsShow = true, .Slot = board});
  const Node* const light = board->node->FindDeep("WinLines");
  ASSERT_FALSE(light->Children().empty());
  for (const Node* const stroke : light->Children()) {
    EXPECT_GT(stroke->Position().x, board->Reels[2]->node->Position().x);
    EXPECT_LT(stroke->Position().x, board->Reels[5]->node->Position().x);
  }
  board->ControlHide(true);
  EXPECT_TRUE(light->Children().empty()) << "it would be there when the board comes back";
}

}  // namespace
