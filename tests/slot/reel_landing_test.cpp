#include <cmath>
#include <random>

#include "board_fixture.h"

namespace {

using enum ReelStopType;

struct Landing : BoardFixture {
  std::mt19937 random{7};
  int Pick(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
  std::vector<int> Column(int count) {
    std::vector<int> column(std::size_t(std::max(0, count)));
    for (int& value : column) value = Pick(0, 9);
    return column;
  }

  ReelStopCfg StopOf(ReelStopType type) {
    ReelStopCfg cfg{.clearAction = Pick(0, 9) == 0,
                    .stopDelay = float(Pick(0, 30)) / 60,
                    .maxSpeed = -2100,
                    .minSpeed = float(-Pick(0, 600)),
                    .speedDownTime = 0.5833333F,
                    .downBounce = float(Pick(0, 150)),
                    .downBounceTime = Pick(0, 4) == 0 ? 0 : 0.16666667F,
                    .shakeDistance = 35,
                    .stopType = type};
    if (type == SubSpeed) {
      cfg.shakeDistance = 7;
      cfg.speedDownTime += 3;
    }
    return cfg;
  }

  // Checks the symbol and the place of a row, counted from the top. Hidden rows count, too.
  void ExpectRow(const UISGReel& reel, int row, int value, const std::string& about) {
    const int cell = reel.TransformAwardIndex(row);
    EXPECT_EQ(reel.ValueAt(cell), value) << "row " << row << about;
    const double rest = board->SymbolSize * (board->RowCount * 0.5 - 0.5 - row);
    EXPECT_NEAR(reel.CellAt(cell)->LocalPosition().y, rest, 0.001) << "row " << row << about;
  }
};

TEST_F(Landing, EveryStopAtEveryPaceEndsExactlyOnTheResult) {
  struct Shape {
    int rows, above, below;
  };
  int spins = 0;
  for (const Shape shape : {Shape{3, 1, 3}, {4, 1, 3}, {1, 1, 3}, {5, 2, 4}, {3, 0, 2}, {2, 1, 0}}) {
    MakeBoard(2, shape.rows, shape.above, shape.below).mIsNeedSendCommond = false;
    for (const ReelStopType type : {Ease, Normal, Phyical, Fast, Speed, SubSpeed, SlowDownSpeed})
      for (const int pace : {12, 24, 30, 60, 144, 0})  // frames per second; 0: each frame has another length
        for (int quickStop = -1; quickStop < 12; ++quickStop, ++spins) {
          ASSERT_EQ(board->StartSpin(), SlotReturnCode::Success);
          const auto frame = [&] { engine.RunFrame(1.0 / (pace != 0 ? pace : Pick(12, 144))); };
          for (int wait = Pick(0, 20); wait > 0; --wait) frame();
          std::vector<std::vector<int>> middle, below, above;
          for (int reel = 0; reel < 2; ++reel) {
            middle.push_back(Column(shape.rows));
            below.push_back(Column(shape.below));
            above.push_back(Column(1));
          }
          board->gameResult.FinalValues = middle;
          board->StopSpin({.Wheel = Wheel(middle), .UpWheel = Wheel(above), .DownWheel = Wheel(below)}, false,
                          board->GetStopSpinConfig([&](int) { return StopOf(type); }));
          const int quickAt = quickStop < 0 ? -1 : Pick(0, 2 * std::max(pace, 12));
          for (int i = 0; i < 3000 && board->InSpin; ++i) {
            if (i == quickAt) board->QuickStop();
            frame();
          }
          const std::string about = " of stop " + std::to_string(int(type)) + " at " + std::to_string(pace) +
                                    " frames a second, quick at frame " + std::to_string(quickAt);
          ASSERT_FALSE(board->InSpin) << about;
          for (const Ref<UISGReel>& reel : board->Reels) {
            const auto at = std::size_t(reel->ID);
            if (shape.above > 0) ExpectRow(*reel, -1, above[at][0], about);
            for (int row = 0; row < shape.rows; ++row) ExpectRow(*reel, row, middle[at][std::size_t(row)], about);
            for (int row = 0; row < shape.below; ++row)
              ExpectRow(*reel, shape.rows + row, below[at][std::size_t(row)], about);
          }
          ASSERT_FALSE(HasFailure());
          board->Reset();
        }
    board->node->Destroy();
  }
  EXPECT_GT(spins, 2000);
}

// The server may send fewer hidden rows than the board has, or more.
TEST_F(Landing, HiddenRowsNeverShiftTheVisibleOnes) {
  MakeBoard(3).mIsNeedSendCommond = false;
  board->StartSpin();
  Run(0.5);
  board->gameResult.FinalValues = {{1, 2, 3}, {4, 5, 6}, {7, 8, 9}};
  board->StopSpin({.Wheel = Wheel(board->gameResult.FinalValues), .DownWheel = Wheel({{1}, {1, 1, 1, 1, 1}})}, false);
  RunToTheEnd();
  EXPECT_EQ(Shown(), "123 456 789 ");
}

TEST_F(Landing, ALockedReelStaysAndARespinningOneTurnsOn) {
  MakeBoard(3).mIsNeedSendCommond = false;
  board->StartSpin();
  Land({{1, 2, 3}, {4, 5, 6}, {7, 8, 9}});
  RunToTheEnd();
  board->Reset();

  auto starts = board->GetStartSpinConfig(
      [](int col) { return ReelStartCfg{.speedUpTime = 0.1F, .maxSpeed = -2100, .locked = col == 0}; });
  board->StartSpin(&starts);
  Run(0.5);
  board->gameResult.FinalValues = {{0, 0, 0}, {1, 1, 1}, {2, 2, 2}};
  board->StopSpin({.Wheel = Wheel(board->gameResult.FinalValues)}, false, board->GetStopSpinConfig([&](int col) {
    return col == 2 ? ReelStopCfg{.stopType = ReSpin} : StopOf(Normal);
  }));
  RunToTheEnd();
  EXPECT_TRUE(Shown().starts_with("123 111 ")) << Shown();
  EXPECT_EQ(board->Reels[2]->Status(), ReelStatus::stop);
  board->InReSpin = true;
  Run(0.1);  // until the board has gone through the phases that follow the landing (SplashType)
  const float before = board->Reels[2]->CellAt(0)->LocalPosition().y;
  Run(0.01);
  EXPECT_NE(board->Reels[2]->CellAt(0)->LocalPosition().y, before);
}

TEST_F(Landing, ASpinWithAllReelsLockedEnds) {
  MakeBoard(2).mIsNeedSendCommond = false;
  const auto starts = board->GetStartSpinConfig([](int) { return ReelStartCfg{.locked = true}; });
  board->StartSpin(&starts);
  bool ended = false;
  board->gameResult.FinalValues = {{1, 1, 1}, {2, 2, 2}};
  board->StopSpin({.Wheel = Wheel(board->gameResult.FinalValues)}, false, {}, [&] { ended = true; });
  EXPECT_TRUE(ended);
  EXPECT_FALSE(board->InSpin);
}

TEST_F(Landing, AMovedReelShowsItsNewSymbolsInWinsToo) {
  MakeBoard(2);
  board->StartSpin();
  Land({{1, 2, 3}, {4, 5, 6}});
  RunToTheEnd();
  board->Reels[0]->SetIconAtIndex(-1, 7);
  board->Reels[0]->MoveReel(-1, 0.5F, {});
  Run(0.6);
  EXPECT_EQ(Shown(), "237 456 ");
  EXPECT_EQ(board->gameResult.FinalValues[0], (std::vector{2, 3, 7}));
}

}  // namespace
