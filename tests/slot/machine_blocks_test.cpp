// Blocks that machines are built from: wheels, picks, boards beside the main one, and reels that can open more rows.

#include "board_fixture.h"
#include "slot/events/board.h"
#include "slot/machine/boards.h"
#include "slot/machine/reel_windows.h"
#include "slot/machine/tall_wilds.h"
#include "slot/picks/taps.h"
#include "slot/wheels/wheel_spin.h"

TEST(Wheel, LandsOnASectorWithItsResult) {
  constexpr int kSectors[] = {5, 10, 5, 0, 50, 0, 0, 0};
  EXPECT_EQ(AngleOf(kSectors, 10), 45);
  EXPECT_EQ(AngleOf(kSectors, 50), 180);
  EXPECT_EQ(AngleOf(kSectors, 77), 0) << "there is none";
  std::set<float> found;
  for (int i = 0; i < 50; ++i) found.insert(AngleOf(kSectors, 5));
  EXPECT_EQ(found, (std::set<float>{0, 90}));
}

TEST(Pick, ClosedItemsShowTheKindsThatAreLeft) {
  const auto sorted = [](std::vector<int> kinds) {
    std::ranges::sort(kinds);
    return kinds;
  };
  EXPECT_EQ(sorted(Others({2, 0, 2, 2}, 12, 4)), (std::vector<int>{0, 0, 1, 1, 1, 3, 3, 3}));
  EXPECT_EQ(sorted(Others({1}, 3, 3)), (std::vector<int>{0, 2}));
  EXPECT_EQ(Others({7, 7, 7}, 3, 3).size(), 0U) << "kinds that nobody knows";
}

TEST(TallWild, ItsPartsSayWhereItsLowestCellIs) {
  constexpr int kLast = 1003;
  const std::pair<std::vector<int>, int> rows[] = {{{1003, 5, 6}, 0},    {{1002, 1003, 7}, 1}, {{1001, 1002, 1003}, 2},
                                                   {{4, 1001, 1002}, 3}, {{4, 5, 1001}, 4},    {{4, 5, 6}, -1}};
  for (const auto& [column, lowest] : rows) EXPECT_EQ(LowestPart(column, kLast), lowest) << column[0] << column[1];
}

struct Blocks : BoardFixture {
  Task<> Follow(Task<> step) {
    co_await step;
    ++ended;
  }
  int ended = 0;
};

TEST_F(Blocks, ABoardBesideTheMainOneSpinsUnheard) {
  MakeBoard(5);
  int heard = 0;
  GameApp::Interface().RegisterEvent<SpinStartEvent>(*board->node, [&](const SpinStartEvent&) { ++heard; });
  GameApp::Interface().RegisterEvent<SpinEndEvent>(*board->node, [&](const SpinEndEvent&) { ++heard; });
  for (int spin = 1; spin <= 2; ++spin) {
    Follow(SpinSideBoard(*board, {.Wheel = Wheel({{1, 2, 3}, {4, 5, 6}, {1, 1, 1}, {2, 2, 2}, {3, 3, 3}})})).Detach();
    Run(0.3);
    EXPECT_EQ(ended, spin - 1);
    Run(5);
    EXPECT_EQ(ended, spin);
    EXPECT_EQ(Shown(), "123 456 111 222 333 ");
  }
  EXPECT_EQ(heard, 0);
}

TEST_F(Blocks, AReelsWindowGrowsFromTheLowerEdge) {
  MakeBoard(5);
  const Vec3 before = board->Reels[1]->RowAt(2)->Position();
  ReelWindows windows(*board);
  EXPECT_TRUE(windows.Sees({1, 0}));
  windows.Open(1, 1);
  EXPECT_FALSE(windows.Sees({1, 1}));
  EXPECT_TRUE(windows.Sees({1, 2}));
  EXPECT_TRUE(windows.Sees({0, 0}));
  const auto seen = [&](int row) {
    return board->Reels[1]->node->Parent()->WorldRect().Contains(board->Reels[1]->RowAt(row)->Position());
  };
  EXPECT_EQ(board->Reels[1]->RowAt(2)->Position(), before);
  EXPECT_TRUE(seen(2));
  EXPECT_FALSE(seen(1));
  windows.Open(1, 3, 0.5F);
  Run(0.6);
  EXPECT_TRUE(seen(0));
  EXPECT_EQ(board->Reels[1]->RowAt(2)->Position(), before);
}
