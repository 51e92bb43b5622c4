#include "ui/widgets/guide_mask.h"

#include "../../engine/world.h"
#include "engine/driver.h"
#include "engine/stand_ins.h"
#include "engine/ui.h"
#include "framework/res_kit.h"
#include "framework/stand_in_bundles.h"

namespace {

struct Masks : World {
  Driver player;
  Node* const screen = AddCanvas("screen");
  int inside = 0, outside = 0;
  Button* const shown = AddButton(screen, "shown", {200, 100});
  Button* const other = AddButton(screen, "other", {200, 100});
  GuideMask* mask = nullptr;

  Masks() {
    UseStandIns();
    UseStandInBundles();
    ResKit::Init();
    other->node->anchoredPosition = {0, 400};
    shown->Click([this] { ++inside; });
    other->Click([this] { ++outside; });
    Node* const panel = Node::Create("guide", screen);
    panel->Fill();
    mask = panel->Add<GuideMask>();
  }
  // Presses the highlighted control and the other one. Returns the clicks on each: "10" if only the highlighted one was
  // clicked.
  std::string Press() {
    inside = outside = 0;
    player.TapAt(Input::WorldToScreen(shown->node->ToWorld({98, 48})));
    player.TapAt(Input::WorldToScreen(other->node->Position()));
    return std::to_string(inside) + std::to_string(outside);
  }
};

// The mask has a hole for the highlighted control. All of this control must react to presses, and nothing else.
TEST_F(Masks, LetPressesThroughToTheirTarget) {
  EXPECT_EQ(Press(), "11");
  mask->CreateRectangleMask(shown->node, -40);
  EXPECT_EQ(Press(), "10");
  mask->CreateCircleMaskoffset(shown->node, -60);
  EXPECT_EQ(Press(), "10");
  mask->SetTargetNil();
  EXPECT_EQ(Press(), "00");
  mask->CloseGuideMask();
  player.Wait(0.02);
  EXPECT_EQ(Press(), "11");
  mask->CreateEllipseMaskoffset(nullptr, 0);
  EXPECT_EQ(Press(), "11");
  mask->CreateRectangleMask(nullptr, 10);
  EXPECT_EQ(Press(), "00");
}

TEST_F(Masks, CallBackWhenTheHoleHasItsSize) {
  const auto rectangle = [&](double seconds) {
    bool done = false;
    mask->CreateRectangleMask(shown->node, 0, [&] { done = true; });
    player.Wait(seconds);
    return done;
  };
  const auto circle = [&](double seconds) {
    bool done = false;
    mask->CreateCircleMaskoffset(shown->node, 0, [&] { done = true; });
    player.Wait(seconds);
    return done;
  };
  EXPECT_TRUE(rectangle(0.05));
  EXPECT_FALSE(circle(0.7));
  EXPECT_TRUE(circle(1));
}

}  // namespace
