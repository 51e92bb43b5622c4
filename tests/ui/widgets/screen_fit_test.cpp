#include "../panel_fixture.h"
#include "engine/device.h"
#include "engine/ui.h"
#include "framework/ui_root.h"
#include "ui/widgets/fit/adapt_bg.h"
#include "ui/widgets/fit/adapt_comp.h"

namespace {

struct ScreenFit : PanelFixture {
  Node* parent = Node::Create("parent", UIRoot::Instance().node);

  const DeviceFacts before = Device();
  ~ScreenFit() override { Device() = before; }

  // Sets the size of the screen. The interface is scaled to the width of the design (`match` 0) or to its height (1).
  void Screen(int width, int height, Vec2 design, float match) {
    Device().screenWidth = width, Device().screenHeight = height;
    UIRoot::Instance().CanvasScaler->SetReference(design, match);
    UIRoot::Instance().Canvas->Fit();
  }
  struct Fitted {
    Vec2 at, size, scale;
  };
  Fitted Fit(AdaptRegistry& registry, FitType type, Vec2 follow = {1, 1}, Vec3 more = {}) {
    Node* const node = Node::Create("node", parent);
    node->Place({10, 20}, {100, 50});
    registry.Register(node, type, follow, more);
    return {node->LocalPosition(), node->sizeDelta, node->scale};
  }
  static void ExpectNear(Vec2 is, Vec2 want, const char* what) {
    EXPECT_TRUE((is - want).Length() < 0.1f) << what << ": " << is.x << ", " << is.y;
  }
};

TEST_F(ScreenFit, FollowsUprightScreens) {
  AdaptRegistry& fit = MgrAdaptH();
  Screen(720, 1600, {720, 1560}, 0);  // the screen is 40 units higher than the design
  ExpectNear(Fit(fit, FitType::Top, {1, 0.5f}, {1, 2, 0}).at, {11, 32}, "top");
  ExpectNear(Fit(fit, FitType::Bottom).at, {10, 0}, "bottom");
  ExpectNear(Fit(fit, FitType::Left).at, {10, 20}, "left");
  ExpectNear(Fit(fit, FitType::Height).size, {100, 90}, "height");
  ExpectNear(Fit(fit, FitType::Default).size, {720, 1600}, "whole");
  Screen(900, 1560, {720, 1560}, 1);  // the screen is 180 units wider than the design
  ExpectNear(Fit(fit, FitType::Left).at, {-80, 20}, "left");
  ExpectNear(Fit(fit, FitType::Right, {0.5f, 1}).at, {55, 20}, "right");
  ExpectNear(Fit(fit, FitType::Top).at, {10, 20}, "top");
  ExpectNear(Fit(fit, FitType::Width).size, {280, 50}, "width");
  ExpectNear(Fit(fit, FitType::Height).size, {100, 50}, "height");
  ExpectNear(Fit(fit, FitType::AutoScale).scale, {1.25f, 1.25f}, "scale");
  // The screen is slightly narrower than the design (710 instead of 720). The rules for wide screens must still apply.
  Screen(710, 1560, {720, 1560}, 1);
  ExpectNear(Fit(fit, FitType::Left).at, {15, 20}, "nearly the design");
  parent->sizeDelta = {400, 300}, parent->pivot = {0, 1};
  ExpectNear(Fit(fit, FitType::Center).at, {200, -150}, "centre");
}

TEST_F(ScreenFit, FollowsScreensOnTheirSide) {
  AdaptRegistry& fit = MgrAdapt();
  Screen(1280, 720, {1280, 720}, 1);
  ExpectNear(Fit(fit, FitType::Right).at, {10, 20}, "the design");
  Screen(1440, 720, {1280, 720}, 1);
  ExpectNear(Fit(fit, FitType::Right).at, {90, 20}, "right");
  ExpectNear(Fit(fit, FitType::AutoScale).scale, {1.125f, 1.125f}, "scale");
  Screen(960, 720, {1280, 720}, 1);
  ExpectNear(Fit(fit, FitType::AutoScale).scale, {4 / 3.f, 4 / 3.f}, "scale of a narrow one");
  ExpectNear(Fit(fit, FitType::Top).at, {10, 140}, "top");
}

TEST_F(ScreenFit, ListsAreFittedOnceMadeAndAgain) {
  Screen(720, 1600, {720, 1560}, 0);
  Node* const screen = Node::Create("screen", parent);
  screen->SetActive(false);
  Node* const title = Node::Create("title", screen);
  Node* const gone = Node::Create("gone", screen);
  auto& lists = *screen->Add<AdaptCompH>();
  lists.nodeAdaptTop = {title, {}, gone};
  title->Add<AdaptScaleCompH>()->offScale.y = 2;
  screen->SetActive(true);
  EXPECT_NEAR(title->LocalPosition().y, 40, 0.1);
  EXPECT_EQ(MgrAdaptH().GetFitType(*title), FitType::Top);
  gone->Destroy();
  Screen(720, 1700, {720, 1560}, 0);
  lists.ResetAdapt();
  EXPECT_NEAR(title->LocalPosition().y, 140, 0.1) << "from where it was laid out";
}

TEST_F(ScreenFit, BackgroundsCoverTheScreen) {
  const auto make = [&]<class Fitter>(Vec2 size, Fitter*) {
    Node* const node = AddImage(parent, "bg", size)->node;
    node->Add<Fitter>();
    return node->Size() * Vec2(node->scale);
  };
  const auto covers = [&](Vec2 screen) {
    for (const Vec2 size : {Vec2{720, 1560}, Vec2{2000, 2000}, Vec2{100, 100}})
      for (const Vec2 shown : {make(size, (AdaptBgCompH*)nullptr), make(size, (AdaptBgCompHNew*)nullptr)}) {
        EXPECT_TRUE(shown.x >= screen.x - 1 && shown.y >= screen.y - 1) << shown.x << " x " << shown.y;
        EXPECT_TRUE(shown.x >= size.x && shown.y >= size.y) << "never smaller than it was";
      }
    const Vec2 bone = make({720, 1560}, (AdaptBoneCompH*)nullptr);
    EXPECT_TRUE(bone.x >= screen.x - 1 && bone.y >= screen.y - 1);
  };
  Screen(720, 1800, {720, 1560}, 0);
  covers({720, 1800});
  Screen(1000, 1560, {720, 1560}, 1);
  covers({1000, 1560});
  Device().screenWidth = 1080, Device().screenHeight = 1920;
  Node* const node = Node::Create("size", parent);
  node->Add<AdaptSizeScaleCompH>();
  Run(0.02);
  EXPECT_NEAR(node->scale.x, 0.8205, 1e-3);
}

}  // namespace
