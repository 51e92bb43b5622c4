#include "engine/ui/layout.h"

#include "engine/ui.h"
#include "world.h"

namespace {

struct Layout : World {
  Node* canvas = AddCanvas("screen");

  Node* Box(Node* parent, Vec2 size) {
    Node* node = Node::Create("box", parent);
    node->sizeDelta = size;
    return node;
  }
  // Returns the middle of each child, such as "145,50 200,50 ". The positions are measured from the parent's upper left
  // corner.
  std::string Places(Node* parent) {
    engine.RunFrame(1.0 / 60);
    std::string text;
    const Vec2 size = parent->Size();
    for (Node* child : parent->Children()) {
      const Vec2 at = child->LocalPosition();
      text += std::to_string(int(at.x + size.x * parent->pivot.x)) + "," +
              std::to_string(int(size.y * (1 - parent->pivot.y) - at.y)) + " ";
    }
    return text;
  }
};

TEST_F(Layout, ARowFollowsItsChildren) {
  Node* row = Box(canvas, {400, 100});
  auto* layout = row->Add<HorizontalLayout>();
  layout->spacing = 10, layout->anchor = TextAnchor::MiddleCenter;
  for (int i = 0; i < 3; ++i) Box(row, {100, 40});
  EXPECT_EQ(Places(row), "90,50 200,50 310,50 ");
  row->Child(1)->SetActive(false);
  EXPECT_EQ(Places(row), "145,50 200,50 255,50 ");
  // If code moves a child, the child stays at its new position until the layout itself changes.
  row->Child(0)->anchoredPosition = {20, -50};
  EXPECT_EQ(Places(row), "20,50 200,50 255,50 ");
  layout->stretchWidth = layout->stretchHeight = true;
  EXPECT_EQ(Places(row), "97,50 200,50 302,50 ");
  EXPECT_EQ(row->Child(0)->Size(), (Vec2{195, 100}));
}

TEST_F(Layout, AGridBreaksItsRowsAndAFitterGrowsWithIt) {
  Node* grid = Box(canvas, {230, 10});
  auto* layout = grid->Add<GridLayout>();
  layout->cell = {100, 50}, layout->spacing = {10, 10}, layout->margins.top = 5;
  grid->Add<ContentFitter>();
  for (int i = 0; i < 5; ++i) Box(grid, {});
  EXPECT_EQ(Places(grid), "50,30 160,30 50,90 160,90 50,150 ");
  EXPECT_EQ(grid->Size().y, 175);
}

// Each case arranges two boxes in an area of 300 x 200, with a gap of 10 between them. Most of the area stays free.
TEST_F(Layout, AnchorsDecideWhereFreeSpaceIsLeft) {
  const struct {
    TextAnchor anchor;
    const char *row, *column;
  } cases[] = {{TextAnchor::UpperLeft, "50,20 160,20 ", "50,20 50,70 "},
               {TextAnchor::MiddleCenter, "95,100 205,100 ", "150,75 150,125 "},
               {TextAnchor::LowerRight, "140,180 250,180 ", "250,130 250,180 "},
               {TextAnchor::UpperRight, "140,20 250,20 ", "250,20 250,70 "},
               {TextAnchor::LowerLeft, "50,180 160,180 ", "50,130 50,180 "}};
  Node *const row = Box(canvas, {300, 200}), *const column = Box(canvas, {300, 200}),
              *const grid = Box(canvas, {300, 200});
  auto* const across = row->Add<HorizontalLayout>();
  auto* const down = column->Add<VerticalLayout>();
  auto* const cells = grid->Add<GridLayout>();
  across->spacing = down->spacing = 10;
  cells->cell = {100, 40}, cells->spacing = {10, 10}, cells->fixed = GridLayout::Count::Columns;
  for (Node* const list : {row, column, grid})
    for (int i = 0; i < 2; ++i) Box(list, {100, 40});
  for (const auto& each : cases) {
    across->anchor = down->anchor = cells->anchor = each.anchor;
    EXPECT_EQ(Places(row), each.row) << int(each.anchor);
    EXPECT_EQ(Places(column), each.column) << int(each.anchor);
    cells->count = 2;
    EXPECT_EQ(Places(grid), each.row) << int(each.anchor);
    cells->count = 1;
    EXPECT_EQ(Places(grid), each.column) << int(each.anchor);
  }
}

TEST_F(Layout, ListsCanBeReversedAndIgnoreElements) {
  Node* const list = Box(canvas, {320, 200});
  auto* const column = list->Add<VerticalLayout>();
  for (const float high : {20.F, 40.F, 60.F}) Box(list, {100, high});
  column->margins = {.left = 8, .top = 4}, column->spacing = 2;
  EXPECT_EQ(Places(list), "58,14 58,46 58,98 ");
  column->reversed = true;
  EXPECT_EQ(Places(list), "58,118 58,86 58,34 ");
  list->Child(1)->Add<LayoutElement>()->ignored = true;
  list->Child(1)->anchoredPosition = {};
  const std::string places = Places(list);
  EXPECT_TRUE(places.starts_with("58,76 ") && places.ends_with(" 58,34 ")) << places << "the others close up";

  Node* const grid = Box(canvas, {320, 200});
  auto* const cells = grid->Add<GridLayout>();
  cells->cell = {100, 50}, cells->fixed = GridLayout::Count::Rows, cells->count = 2;
  for (int i = 0; i < 3; ++i) Box(grid, {});
  EXPECT_EQ(Places(grid), "50,25 150,25 50,75 ");
  cells->columnFirst = true;
  EXPECT_EQ(Places(grid), "50,25 50,75 150,25 ");
}

TEST_F(Layout, ATextGrowsWithinNestedLayouts) {
  Node* column = Box(canvas, {200, 0});
  column->Add<VerticalLayout>()->fitHeight = true;
  column->Add<ContentFitter>();
  Text* text = AddText(column, "story", {200, 0}, "one", 20);
  text->bestFit = false;
  RebuildLayout(*column);  // arranges the column now, instead of in the next frame
  const float line = column->Size().y;
  EXPECT_NEAR(line, 24, 1);
  text->SetText("one two three four five six seven eight nine ten eleven twelve");
  engine.RunFrame(1.0 / 60);
  EXPECT_GT(column->Size().y, 2 * line);
}

}  // namespace
