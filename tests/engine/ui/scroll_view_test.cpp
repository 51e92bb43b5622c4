#include "engine/ui/scroll_view.h"

#include "engine/driver.h"
#include "engine/ui.h"
#include "world.h"

namespace {

struct Scrolling : World {
  Node* canvas = AddCanvas("screen");
  ScrollView* view = AddScrollView(canvas, "list", {400, 500});
  Driver player;
  Scrolling() { view->content->SetHeight(1500); }
};

TEST_F(Scrolling, PositionsGoFromTheBottomToTheTop) {
  EXPECT_EQ(view->VerticalPosition(), 1);
  view->SetContentPosition({0, 250});
  EXPECT_FLOAT_EQ(view->VerticalPosition(), 0.75f);
  view->SetVerticalPosition(0);
  EXPECT_FLOAT_EQ(view->ContentPosition().y, 1000);
  view->content->SetHeight(300);  // no room to move
  EXPECT_EQ(view->VerticalPosition(), 0);
}

TEST_F(Scrolling, AClampedOneStopsAtItsEndsAnElasticOneComesBack) {
  player.Drag("list", {0, -200});
  engine.RunFor(1);
  EXPECT_NEAR(view->ContentPosition().y, 0, 1);
  view->movement = ScrollView::Movement::Clamped;
  player.Drag("list", {30, -200});
  EXPECT_NEAR(view->ContentPosition().Length(), 0, 0.01);
  for (int i = 0; i < 12; ++i) player.Drag("list", {0, 150});
  EXPECT_FLOAT_EQ(view->ContentPosition().y, 1000);
}

TEST_F(Scrolling, AThrownContentRunsOnUntilItIsStoppedAndTellsEachMove) {
  int moves = 0;
  view->onChange.Add([&](Vec2) { ++moves; });
  view->SetVelocity({0, 600});
  engine.RunFor(0.5);
  const float there = view->ContentPosition().y;
  EXPECT_GT(there, 100);
  EXPECT_GT(moves, 20);
  view->Stop();
  moves = 0;
  engine.RunFor(0.5);
  EXPECT_EQ(view->ContentPosition().y, there);
  EXPECT_EQ(moves, 0);
}

TEST_F(Scrolling, StaysAtItsStartInAScreenThatGrowsIn) {
  Node* const panel = Node::Create("panel", canvas);
  view->node->SetParent(panel, Keep::Local);
  panel->scale = {0, 0, 0};
  engine.RunFor(0.1);
  panel->scale = {1, 1, 1};
  engine.RunFor(0.5);
  EXPECT_EQ(view->ContentPosition(), Vec2{});
}

}  // namespace
