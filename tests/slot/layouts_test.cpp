#include "board_fixture.h"
#include "slot/board/respin_sort.h"
#include "slot/board/slot_fall_game.h"
#include "slot/board/slot_sort.h"
#include "slot/machine/cascade.h"

namespace {

struct Layouts : BoardFixture {
  std::string Groups(const SlotSort& sort) {
    std::string groups;
    for (const int count : sort.reelEveryCellCount) groups += std::to_string(count);
    return groups;
  }
  SlotSort& Sort(int rows) {
    MakeBoard(2, rows).SymbolSize = 150;
    while (!board->Reels.empty()) board->RemoveReel();
    return *board->node->Add<SlotSort>();
  }
};

TEST_F(Layouts, ReelsOfOneCellAreInRowsWithAWindowEach) {
  SlotSort& sort = Sort(1);
  sort.SetReelCount(9);
  sort.SetReelCellCount(3);
  sort.SetReelHorizontalSpace(150);
  sort.SetReelVerticalSpace(150);
  sort.SetReelHorizontalType(SlotSort::ReelHorizontalType::ALIGN_CENTER);
  EXPECT_EQ(sort.reelsParents.size(), 9U);
  sort.SetReelMaskType(SlotSort::ReelMaskType::BY_REEL_CELL);
  ASSERT_EQ(sort.reelsParents.size(), 3U);
  for (int row = 0; row < 3; ++row) {
    const Node& window = *sort.reelsParents[std::size_t(row)];
    EXPECT_EQ(window.anchoredPosition, (Vec2{0, -75.0F - 150 * float(row)}));
    EXPECT_EQ(window.Size(), (Vec2{450, 150}));
    for (int i = 0; i < 3; ++i) {
      const Node& reel = *board->Reels[std::size_t(row * 3 + i)]->node;
      EXPECT_EQ(reel.Parent(), &window);
      EXPECT_EQ(reel.LocalPosition(), Vec3(150 * float(i - 1), 0, 0));
    }
  }
  sort.SetReelParentOffset(1, 2, {5, 6});
  EXPECT_EQ(sort.reelsParents[2]->anchoredPosition, (Vec2{5, -369}));

  // Reels are visible through windows. The reels must be in the same places, even if each has its own window (BY_REEL).
  const auto places = [&] {
    std::vector<Vec2> all;
    for (const Ref<UISGReel>& reel : board->Reels) all.push_back(reel->node->Position());
    return all;
  };
  sort.SetReelParentOffset(0, 2, {});
  const std::vector<Vec2> rows = places();
  sort.SetReelMaskType(SlotSort::ReelMaskType::BY_REEL);
  EXPECT_EQ(places(), rows);
}

TEST_F(Layouts, AWindowOfItsOwnHeightShowsTheLowestRowsWhereTheyWere) {
  SlotSort& sort = Sort(4);
  sort.SetReelCount(2);
  sort.SetReelCellCount(2);
  sort.SetReelHorizontalSpace(150);
  const Vec3 before = board->Reels[1]->RowAt(3)->Position();
  const Rect whole = sort.reelsParents[1]->WorldRect();
  sort.SetWindowRows(1, 2);
  const Rect window = sort.reelsParents[1]->WorldRect();
  EXPECT_EQ(board->Reels[1]->RowAt(3)->Position(), before);
  EXPECT_EQ(sort.reelsParents[1]->Size().y, 300);
  EXPECT_EQ(window.Bottom(), whole.Bottom());
  EXPECT_EQ(window.Left(), whole.Left());
  EXPECT_EQ(sort.reelsParents[0]->Size().y, 600);
}

TEST_F(Layouts, GroupsGiveAndTakeReelsWithoutLosingAny) {
  SlotSort& sort = Sort(3);
  sort.SetReelCount(15);
  EXPECT_EQ(Groups(sort), "15");
  const std::pair<std::function<void()>, const char*> steps[] = {{[&] { sort.SetReelCellCount(4); }, "4443"},
                                                                 {[&] { sort.SetReelCellCount(16); }, "4443"},
                                                                 {[&] { sort.SetReelEveryCellCount(2, 8); }, "4443"},
                                                                 {[&] { sort.SetReelEveryCellCount(2, 7); }, "1473"},
                                                                 {[&] { sort.AddCell(); }, "1473"},
                                                                 {[&] { sort.SetReelEveryCellCount(1, 0); }, "573"},
                                                                 {[&] { sort.AddCell(); }, "4731"},
                                                                 {[&] { sort.ReduceCell(); }, "573"},
                                                                 {[&] { sort.SetReelCount(6); }, "6"}};
  for (const auto& [step, groups] : steps) {
    step();
    EXPECT_EQ(Groups(sort), groups);
  }
  EXPECT_EQ(board->Reels.size(), 6U);
  EXPECT_EQ(sort.reelsParents.size(), 6U);
  sort.SetRowCount(4);
  EXPECT_EQ(board->Reels[0]->CellCount(), 8);
}

TEST_F(Layouts, ARespinBoardSpinsEachCellInTheColumnsPlaces) {
  MakeBoard(2, 4);
  while (!board->Reels.empty()) board->RemoveReel();
  auto* const sort = board->node->Add<RespinSort>();
  sort->slotGame = board;
  sort->setDataIndex = 1;
  sort->SaveData();
  ASSERT_EQ(sort->Reels.size(), 5U);
  std::vector<Vec2> cells;
  for (const Ref<UISGReel>& column : board->Reels)
    for (int row = 0; row < 4; ++row) cells.push_back(column->RowAt(row)->Position());
  const auto saved = sort->Reels;
  sort->SaveData();  // has no effect, because the board has reels already
  EXPECT_EQ(sort->Reels, saved);

  sort->Generate();
  ASSERT_EQ(board->Reels.size(), 20U);
  for (std::size_t i = 0; i < 20; ++i) {
    EXPECT_EQ(board->Reels[i]->node->Parent()->name, "mask" + std::to_string(i));
    EXPECT_EQ(Vec2(board->Reels[i]->RowAt(1)->Position()), cells[i]) << i;
  }
}

// --- Cascades ---

struct Falling : BoardFixture {
  std::vector<std::vector<int>> next{{7, 1, 2}, {8, 9, 5}, {3, 3, 3}};
  float HeightOf(int x, int y) const { return board->GetCell(x, y)->LocalPosition().y; }

  SlotFallGame& Start(std::vector<Cell> broken, SlotFallGame::LayerArea area = {}) {
    MakeBoard(3).mIsNeedSendCommond = false;
    board->Lines = {{.LineID = 1, .ServerSlots = {{2, 0}}, .isPlaying = true}};
    auto* const fall = board->node->Add<SlotFallGame>();
    fall->slotGame = board;
    fall->acrate = 1000;
    fall->PushDifferentSlots(
        {.positions = std::move(broken),
         .waitBack = [this](const auto& fresh) { story += std::to_string(fresh.size()) + " break "; },
         .replaceResult =
             [this] {
               story += "next ";
               board->gameResult.FinalValues = next;
               board->FastResetResult({.Wheel = Wheel(next)});
             },
         .endBack = [this] { story += "end "; },
         .ignoreLayer = area,
         .landConfig = {[this] { story += "old "; }, [this] { story += "new "; }}});
    return *fall;
  }
};

TEST_F(Falling, OldSymbolsFallIntoTheGapsAndNewOnesFromAboveTheBoard) {
  Start({{0, 2}, {1, 0}, {7, 7}});
  EXPECT_EQ(TakeLog(), "2 break ");
  EXPECT_FALSE(board->Lines.front().isPlaying) << "its symbols fall";
  Run(0.45);
  EXPECT_EQ(TakeLog(), "");
  Run(0.1);
  EXPECT_EQ(TakeLog(), "next ");
  EXPECT_EQ(Shown(), "712 895 333 ");
  // HeightOf returns how far a symbol still has to fall. 0: the symbol doesn't move.
  EXPECT_FLOAT_EQ(HeightOf(0, 2), 0);
  EXPECT_FLOAT_EQ(HeightOf(0, 1), 160);
  EXPECT_FLOAT_EQ(HeightOf(0, 0), 320);
  EXPECT_FLOAT_EQ(HeightOf(1, 0), 640);
  EXPECT_FLOAT_EQ(HeightOf(1, 1), 0);
  EXPECT_FLOAT_EQ(HeightOf(2, 0), 160);
  Run(2);
  EXPECT_EQ(TakeLog(), "old old new new end ");
  for (int x = 0; x < 3; ++x)
    for (int y = 0; y < 3; ++y) EXPECT_FLOAT_EQ(HeightOf(x, y), 160 * float(1 - y));
}

TEST_F(Falling, ALargeSymbolStaysWhereItIs) {
  Start({{0, 0}, {0, 2}, {1, 1}}, {.x = 0, .y = 1, .width = 2, .height = 2});
  EXPECT_EQ(TakeLog(), "1 break ");
  Run(0.55);
  for (const Cell cell : {Cell{0, 1}, {0, 2}, {1, 0}, {1, 1}, {1, 2}})
    EXPECT_FLOAT_EQ(HeightOf(cell.x, cell.y), 160 * float(1 - cell.y)) << cell.x << " " << cell.y;
  Run(1.5);
  EXPECT_EQ(TakeLog(), "next new end ");
}

TEST_F(Falling, EachReelLetsGoByItselfFromLeftToRight) {
  MakeBoard(3).mIsNeedSendCommond = false;
  const auto tell = [this](std::string what) {
    return [this, what = std::move(what)](int reel) { story += what + std::to_string(reel) + " "; };
  };
  DropSymbols(*board, {{0, 2}, {2, 0}}, Wheel(next), {.starts = tell("starts "), .lands = tell("lands ")}).Detach();
  EXPECT_EQ(Shown(), "712 895 333 ");
  const std::vector heights = {HeightOf(0, 0), HeightOf(0, 1), HeightOf(0, 2), HeightOf(1, 0), HeightOf(2, 0)};
  EXPECT_EQ(heights, (std::vector<float>{320, 160, 0, 160, 320}));
  Run(2);
  EXPECT_EQ(TakeLog(), "starts 0 lands 0 starts 2 lands 2 ");
  for (int x = 0; x < 3; ++x)
    for (int y = 0; y < 3; ++y) EXPECT_FLOAT_EQ(HeightOf(x, y), 160 * float(1 - y));
}

}  // namespace
