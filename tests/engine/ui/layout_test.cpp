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
  // Middles of the children, seen from the parent's upper left corner.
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
  // What code moves afterwards stays there until something else changes.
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

TEST_F(Layout, ATextGrowsWithinNestedLayouts) {
  Node* column = Box(canvas, {200, 0});
  column->Add<VerticalLayout>()->fitHeight = true;
  column->Add<ContentFitter>();
  Text* text = AddText(column, "story", {200, 0}, "one", 20);
  text->bestFit = false;
  RebuildLayout(*column);  // at once
  const float line = column->Size().y;
  EXPECT_NEAR(line, 24, 1);
  text->SetText("one two three four five six seven eight nine ten eleven twelve");
  engine.RunFrame(1.0 / 60);
  EXPECT_GT(column->Size().y, 2 * line);
}

}  // namespace
