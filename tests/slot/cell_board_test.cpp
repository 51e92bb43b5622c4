#include "slot/board/cell_board.h"
#include "api/slot.h"
#include "board_fixture.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/config/local_cfg.h"
#include "slot/events/board.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/saved_progress.h"
#include "slot/systems/turn.h"

namespace {

const Grid kStart{{5, 0}, {0, 0}, {0, 6}};

struct Cells : BoardFixture {
  Ref<CellBoard> cells;
  std::string landed;

  Cells() {
    MakeBoard(2, 1).SymbolSize = 100;
    cells = board->node->Add<CellBoard>();
    cells->mayLand = [] { return true; };
    cells->Lay(*board, 3, 2, {120, 110});
    cells->onLanded = [this](Cell at, int symbol, Node&) {
      landed += std::to_string(at.x) + std::to_string(at.y) + ':' + std::to_string(symbol) + ' ';
    };
    AbstractSlotLocalCfg::Make<AbstractSlotLocalCfg>();
  }
  static void Answer(std::int64_t number) {
    const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
    slot->SpinResult = Slot2::Rsp_Spin{.curMill = number};
  }
  Task<> Tell(int shown) {
    story += std::to_string(shown) + " ";
    co_return;
  }
  Task<> Play(std::vector<Grid> boards, SavedProgress<>& place) {
    cells->Show(boards[std::size_t(place.Get())]);
    return PlayBoards(*cells, std::move(boards), place, {}, [this](int shown) { return Tell(shown); });
  }
};

TEST_F(Cells, OnlyOpenCellsTurnAndWhatLandsStaysInItsPlace) {
  Hear<SpinStartEvent>([](const auto&) { return "announced"; });
  cells->Show(kStart);
  EXPECT_EQ(cells->OpenCells(), 4);
  EXPECT_EQ(cells->PlaceOf({2, 0}) - cells->PlaceOf({0, 1}), Vec3(240, 110, 0));
  Node* const held = cells->Held().At({0, 0});
  board->StartRoutine(cells->Spin({{5, 0}, {7, 0}, {0, 6}}, {}));
  RunToTheEnd();
  EXPECT_EQ(landed, "10:7 ");
  EXPECT_EQ(cells->Held().All(), (std::map<Cell, int>{{{0, 0}, 5}, {{1, 0}, 7}, {{2, 1}, 6}}));
  EXPECT_EQ(cells->Held().At({0, 0}), held);
  EXPECT_EQ(cells->Held().At({1, 0})->Position(), cells->PlaceOf({1, 0}));
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(Cells, StopEvenIfTheirResultIsMissing) {
  cells->Show(kStart);
  board->StartRoutine(cells->Spin({{5}, {7, 8, 9}}, {}));
  RunToTheEnd();
  EXPECT_EQ(landed, "10:7 11:8 ");
}

TEST_F(Cells, HeldCellsDontDelayTheOthers) {
  const Grid grid{{0, 5}, {6, 7}, {8, 0}};
  std::vector<double> stops;
  cells->onEmpty = [&](Cell) { stops.push_back(Time::Now()); };
  cells->Show(grid);
  board->StartRoutine(cells->Spin(grid, {.column = 0, .open = 0.5F}));
  RunToTheEnd();
  ASSERT_EQ(stops.size(), 2U);
  EXPECT_NEAR(stops[1] - stops[0], 0.5, 0.1);
}

TEST_F(Cells, LandFromColumnToColumnAndFromCellToCell) {
  const Grid empty(3, std::vector<int>(2));
  std::map<Cell, double> stops;
  cells->onEmpty = [&](Cell at) { stops[at] = Time::Now(); };
  cells->Show(empty);
  board->StartRoutine(cells->Spin(empty, {.column = 0.5F, .cell = 0.1F}));
  RunToTheEnd();
  ASSERT_EQ(stops.size(), 6U);
  for (const auto& [at, time] : stops)
    EXPECT_NEAR(time - stops[Cell{}], 0.5 * at.x + 0.1 * (2 * at.x + at.y), 0.04) << at.x << " " << at.y;
}

// In the phase SplashType::LineAfter, the player can't start a spin. The cells of a feature must still be able to turn.
TEST_F(Cells, TurnWhileTheMachineHoldsTheBoard) {
  cells->Show(kStart);
  board->SplashChangeState(SplashType::LineAfter, true);
  for (int i = 0; i < 2; ++i) {
    board->StartRoutine(cells->Spin(kStart, {}));
    EXPECT_TRUE(board->InSpin);
    RunToTheEnd();
    Run(1);
    EXPECT_FALSE(board->Spinable());
  }
}

TEST_F(Cells, LandOnlyOnceTheConnectionIsBack) {
  bool isConnected = false;
  cells->mayLand = [&] { return isConnected; };
  cells->Show(kStart);
  board->StartRoutine(cells->Spin({{5, 0}, {7, 0}, {0, 6}}, {}));
  Run(20);
  EXPECT_TRUE(board->InSpin);
  isConnected = true;
  RunToTheEnd();
  EXPECT_EQ(landed, "10:7 ");
}

TEST_F(Cells, AWalkGoesOnWhereItWasLeftAndEndsWithTheList) {
  const std::vector<Grid> boards{kStart, {{5, 0}, {7, 0}, {0, 6}}, {{5, 1}, {7, 2}, {3, 6}}, {{5, 1}, {7, 2}, {3, 6}}};
  SavedProgress<> place("walk");
  Answer(1);
  const RoutineId walk = board->StartRoutine(Play(boards, place));
  Run(6);
  const std::string seen = TakeLog();
  ASSERT_FALSE(seen.empty());
  board->StopRoutine(walk);
  board->Reset();
  place.Set(2);
  board->StartRoutine(Play(boards, place));
  EXPECT_EQ(cells->OpenCells(), 0);
  Run(3);  // all cells have a coin that stays, so none of them turns; the spin must still end
  EXPECT_EQ(TakeLog(), "3 ");
  EXPECT_EQ(place.Get(), 3);
  Answer(2);
  EXPECT_EQ(place.Get(), 0);
}

}  // namespace
