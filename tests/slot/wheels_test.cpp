#include "../ui/panel_fixture.h"
#include "engine/random.h"
#include "slot/wheels/base_reel.h"

namespace {

using enum BaseReel::DirectionType;

struct Wheels : PanelFixture {
  BaseReel* reel = nullptr;
  int stops = 0;
  static constexpr int kIcons = 10;

  void Make(BaseReel::ReelCfg cfg) {
    Node* const parent = Node::Create("reel");
    std::vector<BaseReel::ReelIconCfg> icons;
    for (int i = 0; i < kIcons; ++i) icons.push_back({std::to_string(i), Node::Create("icon", parent)});
    reel = parent->Add<BaseReel>();
    reel->Init(icons, cfg, [this] { ++stops; });
  }
};

TEST_F(Wheels, LandTheChosenIconInTheMiddleOfTheWindow) {
  struct Case {
    BaseReel::DirectionType direction;
    Vec2 middle;  // expected position of the middle one of three visible icons
  };
  for (const Case& c : {Case{Vertical, {0, -150}}, {VerticalReverse, {0, -50}}, {Horizontal, {150, 0}}})
    for (const int pace : {12, 60, 144}) {
      Make({.itemCount = 3, .cellSize = {100, 100}, .rotateTime = 0.7F, .maxSpeed = 900, .direction = c.direction});
      for (int key = 0; key < kIcons; ++key) {
        const BaseReel::ReelCfg next{.key = std::to_string(key), .startIndex = -1};
        reel->ResetCurData(&next);
        reel->StartSpin();
        stops = 0;
        for (int i = 0; i < 6 * pace && stops == 0; ++i) engine.RunFrame(1.0 / pace);
        ASSERT_EQ(stops, 1);
        const Vec3 at = reel->GetNode(next.key)->LocalPosition();
        EXPECT_NEAR(at.x, c.middle.x, 0.001) << "direction " << int(c.direction) << " key " << key;
        EXPECT_NEAR(at.y, c.middle.y, 0.001) << "direction " << int(c.direction) << " key " << key;
      }
    }
}

TEST_F(Wheels, GoThroughTheirPhasesByTime) {
  Make({.itemCount = 3, .key = "4", .cellSize = {100, 100}});
  Node& icon = *reel->GetNode("0");
  const float home = icon.LocalPosition().y;
  reel->StartSpin();
  Run(0.2);
  EXPECT_NEAR(icon.LocalPosition().y, home + 10, 0.5);  // the strip first moves back a little
  Run(0.5);
  EXPECT_NEAR(icon.LocalPosition().y, home + 10 - 15, 1);
  Run(2 + 0.25 + 0.25 - 0.05);
  EXPECT_TRUE(reel->IsSpinning());
  Run(0.1);
  EXPECT_FALSE(reel->IsSpinning());
  EXPECT_EQ(stops, 1);
}

TEST_F(Wheels, AWheelThatLandsBetweenTwoIconsSlidesOntoTheRightOne) {
  for (const int deltaType : {1, 2}) {
    Make({.itemCount = 3, .key = "4", .cellSize = {100, 100}, .deltaType = deltaType});
    reel->StartSpin();
    Run(3.3);
    const float off = std::abs(reel->GetNode("4")->LocalPosition().y + 150);
    EXPECT_GT(off, 0.01);
    EXPECT_LE(off, 50.01);
    Run(0.4);
    EXPECT_NEAR(reel->GetNode("4")->LocalPosition().y, -150, 0.001);
  }
}

TEST_F(Wheels, RollOnUntilTheyAreStopped) {
  Make({.itemCount = 3, .cellSize = {100, 100}});
  reel->PlayIdleAnim(100);
  Run(20);
  // in 20 seconds, the strip of ten icons has gone around twice, and this icon is back at its first place
  EXPECT_NEAR(reel->GetNode("0")->LocalPosition().y, 50, 1.5);
  reel->StopIdleAnim();
  const Vec3 stands = reel->GetNode("0")->LocalPosition();
  Run(1);
  EXPECT_EQ(reel->GetNode("0")->LocalPosition(), stands);
  EXPECT_EQ(stops, 0);
}

TEST_F(Wheels, AColumnsCellsFallAndOneDisappears) {
  Node* const column = Node::Create("column");
  for (int i = 0; i < 4; ++i) Node::Create("cell", column)->SetLocalPosition({0, 100 * float(i), 0});
  auto* const mover = column->Add<BaseReelEliminate>();
  mover->SetReel(*column);
  mover->MoveCell(2, 1, 100, 0.3F, 2).Detach();
  EXPECT_FALSE(column->Child(0)->ActiveSelf());
  Run(0.35);
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(column->Child(i)->LocalPosition().y, 100 * (i < 3 ? i - 1 : i), 0.001);
}

}  // namespace
