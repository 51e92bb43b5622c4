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
  view->content->SetHeight(300);  // the content is smaller than the view, so it can't be scrolled
  EXPECT_EQ(view->VerticalPosition(), 0);
}

TEST_F(Scrolling, AClampedListStopsAtItsEndsAndAnElasticOneComesBack) {
  player.Drag("list", {0, -200});
  engine.RunFor(1);
  EXPECT_NEAR(view->ContentPosition().y, 0, 1);
  view->movement = ScrollView::Movement::Clamped;
  player.Drag("list", {30, -200});
  EXPECT_NEAR(view->ContentPosition().Length(), 0, 0.01);
  for (int i = 0; i < 12; ++i) player.Drag("list", {0, 150});
  EXPECT_FLOAT_EQ(view->ContentPosition().y, 1000);
}

TEST_F(Scrolling, AThrownListRunsOnUntilItIsStoppedAndReportsEachMove) {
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

// When a finger drags a horizontal list, the list moves to the left and to the right, but never up or down.
TEST_F(Scrolling, ARowMovesSidewaysOnly) {
  view->horizontal = true, view->vertical = false;
  view->content->SetHeight(500);
  view->content->SetWidth(1000);
  view->SetHorizontalPosition(0);
  const Vec2 start = view->ContentPosition();
  std::vector<float> parts;
  view->onChange.Add([&](Vec2 part) { parts.push_back(part.x); });
  player.Drag("list", {-150, 80});
  view->Stop();
  EXPECT_NEAR(view->ContentPosition().x, start.x - 150, 12) << "less what a finger may stray";
  EXPECT_EQ(view->ContentPosition().y, start.y);
  EXPECT_TRUE(std::ranges::is_sorted(parts));
  view->SetHorizontalPosition(1);
  EXPECT_FLOAT_EQ(view->ContentPosition().x, start.x - 600);
  player.Drag("list", {-200, 0});
  engine.RunFor(1);
  EXPECT_NEAR(view->ContentPosition().x, start.x - 600, 1) << "its end comes back";
}

TEST_F(Scrolling, AWheelMovesAListAndAThrownOneComesToRest) {
  const auto turn = [&](float notches) {
    const float before = view->ContentPosition().y;
    Input::FeedWheel(Input::WorldToScreen(view->node->Position()), {0, notches});
    engine.RunFor(3);
    return view->ContentPosition().y - before;
  };
  const float down = turn(-1);
  EXPECT_NEAR(down, 250, 25) << "it glides as far as it would jump";
  EXPECT_EQ(view->Velocity(), Vec2{});
  EXPECT_NEAR(turn(1), -down, 1);
  view->inertia = false;
  EXPECT_FLOAT_EQ(turn(-2), 500);
  EXPECT_FLOAT_EQ(turn(-4), 500) << "there is no more";
}

TEST_F(Scrolling, ATouchStopsARunningList) {
  int begun = 0, ended = 0;
  view->onBeginDrag.Add([&](const PointerEvent&) { ++begun; });
  view->onEndDrag.Add([&](const PointerEvent&) { ++ended; });
  view->SetVelocity({0, 2000});
  engine.RunFor(0.1);
  player.TapAt(Input::WorldToScreen(view->node->Position()));
  const float there = view->ContentPosition().y;
  engine.RunFor(0.5);
  EXPECT_FLOAT_EQ(view->ContentPosition().y, there);
  EXPECT_EQ(begun + ended, 0);
  player.Drag("list", {0, 100});
  EXPECT_EQ(std::pair(begun, ended), std::pair(1, 1));
  view->SetVelocity({0, 2000});
  view->node->SetActive(false);
  view->node->SetActive(true);
  const float hidden = view->ContentPosition().y;
  engine.RunFor(0.5);
  EXPECT_FLOAT_EQ(view->ContentPosition().y, hidden) << "it doesn't run on when it is shown again";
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
