#include <gmock/gmock.h>

#include "../panel_fixture.h"
#include "engine/random.h"
#include "ui/widgets/anim_api.h"
#include "ui/widgets/s_shape_movement.h"

namespace {

using namespace AnimAPI;

struct Flights : PanelFixture {
  const FlyParams fly{.start = {10, 20, 3}, .end = {110, 220, 3}, .time = 1};
  const ScaleParams scale{.start = {2, 2, 2}, .mid = {3, 3, 3}, .end = {1, 1, 1}, .time = 1, .midTime = 0.25f};
  int done = 0;
  Call Done() {
    return [this] { ++done; };
  }

  struct Kind {
    const char* name;
    std::function<void(Node&, Call)> start;
  };
  const std::vector<Kind> kinds{
      {"arc", [this](Node& n, Call c) { FlyAnimArc(n, fly, scale, c); }},
      {"s", [this](Node& n, Call c) { FlyAnimArcSS(n, fly, c); }},
      {"s with scale", [this](Node& n, Call c) { FlyAnimArcSS(n, fly, scale, c); }},
      {"shape", [this](Node& n, Call c) { FlyAnimShapeArc(n, {0, 0}, {50, 9}, fly, c); }},
      {"straight", [this](Node& n, Call c) { FlyAnimStraight(n, fly, c); }},
      {"straight with scale", [this](Node& n, Call c) { FlyAnimStraight(n, fly, scale, c); }},
      {"back first", [this](Node& n, Call c) { FlyAnimStraightObj(n, fly, {0, 0.2f}, scale, c); }},
      {"thrown", [this](Node& n, Call c) { FlyAnimDiamondThrow(n, fly, scale, c); }},
      {"thrown by path", [this](Node& n, Call c) { FlyAnimDiamondThrowByPath(n, fly, scale, c); }},
  };
};

TEST_F(Flights, AllArriveAndCallBackOnce) {
  for (const Kind& kind : kinds) {
    Node& coin = *Node::Create("coin");
    done = 0;
    kind.start(coin, Done());
    Run(0.9);
    EXPECT_EQ(done, 0) << kind.name;
    EXPECT_NE(coin.Position(), fly.end) << kind.name;
    Run(0.15);
    EXPECT_EQ(done, 1) << kind.name;
    EXPECT_LT((coin.Position() - fly.end).Length(), 1e-3) << kind.name;
    coin.Destroy();
    EXPECT_EQ(done, 1) << kind.name;
    kind.start(*Node::Create("coin"), {});
  }
  Run(1.1);
}

TEST_F(Flights, OfDestroyedNodesAlsoCallBackOnce) {
  for (const Kind& kind : kinds) {
    const Ref<Node> coin = Node::Create("coin");
    done = 0;
    kind.start(*coin, [this, coin] {
      ++done;
      if (coin) coin->Destroy();
    });
    Run(0.5);
    coin->Destroy();
    EXPECT_EQ(done, 1) << kind.name;
    Run(1);
    EXPECT_EQ(done, 1) << kind.name;
  }
}

TEST_F(Flights, TakeTheirOwnWay) {
  struct Case {
    const char* kind;
    double at;
    Vec2 position;
    float scale;
  };
  for (const Case& want : {Case{"s", 0.5, {-25, 107.5f}, 1},       // the coin first moves away from its target
                           {"thrown", 0.5, {60, 320}, 3},          // the coin is at its highest point
                           {"thrown", 0.75, {85, 295}, 2.5f},      // the coin falls faster and faster
                           {"thrown by path", 0.5, {60, 122}, 3},  // the coin is above the middle of its way
                           {"straight with scale", 0.25, {53.75f, 107.5f}, -1},  // the coin slows down
                           {"s with scale", 0.25, {0, 0}, 3}}) {
    Node& coin = *Node::Create("coin");
    coin.SetPosition(fly.start);
    std::ranges::find(kinds, std::string_view(want.kind), &Kind::name)->start(coin, {});
    Run(want.at);
    if (want.position != Vec2{}) EXPECT_LT((Vec2(coin.Position()) - want.position).Length(), 4) << want.kind;
    if (want.scale > 0) EXPECT_NEAR(coin.scale.x, want.scale, 0.1) << want.kind;
  }
}

TEST_F(Flights, ARectangleFliesToItsAnchoredPlace) {
  Node& icon = *Node::Create("icon");
  icon.anchoredPosition = {-50, 0};
  ScaleParams atOnce = scale;
  atOnce.time = 0;
  FlyAnimStraightAnchored(icon, fly, atOnce, Done());
  EXPECT_EQ(icon.scale.x, 2);
  Run(0.03);
  EXPECT_EQ(icon.scale.x, 1);
  Run(0.95);
  EXPECT_EQ(done, 0);
  Run(0.05);
  EXPECT_EQ(icon.anchoredPosition, Vec2(fly.end));
  EXPECT_EQ(done, 1);
}

// --- SShapeMovement, the component that moves objects along these curves ---

struct Movement : Flights {
  SShapeMovement& moved = *Node::Create("moved")->Add<SShapeMovement>();
  const SShapeMovement::Curve right{{0, 0}, {30, 0}, {60, 0}, {90, 0}}, up{{90, 0}, {90, 30}, {90, 60}, {90, 90}};
};

TEST_F(Movement, WithoutTimeEndsWithinTheCall) {
  moved.StartMovement(right, 0, Done());
  EXPECT_EQ(done, 1);
  EXPECT_EQ(moved.node->anchoredPosition, (Vec2{90, 0}));
}

TEST_F(Movement, TurnsAheadFromItsSecondStepOn) {
  moved.StartMovementRotate(right, 0.1f);
  EXPECT_EQ(moved.node->rotation.z, 0);
  Run(0.02);
  EXPECT_NEAR(moved.node->rotation.z, -90, 1e-3);
  Run(0.2);
  moved.node->rotation.z = 45;
  moved.StartMovementRotate({{90, 30}, {90, 40}, {90, 50}, {90, 90}}, 0.1f);
  EXPECT_NEAR(moved.node->rotation.z, 0, 1) << "ahead of the last point of the movement before";
}

TEST_F(Movement, EndsWhenTheNextOneBegins) {
  moved.StartMovement(right, 1, [this] { story += "first "; });
  Run(0.5);
  moved.StartMovement(up, 1, [this] {
    story += "second ";
    moved.StartMovement(right, 0.2f, [this] { story += "third "; });
  });
  EXPECT_EQ(TakeLog(), "first ");
  Run(0.9);
  EXPECT_EQ(TakeLog(), "");
  Run(0.2);
  EXPECT_EQ(TakeLog(), "second ");
  moved.Show(false);
  EXPECT_EQ(TakeLog(), "third ");
  moved.StartMovement(right, 1, Done());
  EXPECT_EQ(done, 1) << "nobody would move what is hidden";
}

TEST(FlightPoints, LieOnTheirCircles) {
  Random::Seed(7);
  for (const Vec2 point : GenerateCircularRandomPoints({5, 6}, 50, 10, 20)) {
    const float radius = (point - Vec2{5, 6}).Length();
    EXPECT_GE(radius, 9.999f);
    EXPECT_LE(radius, 20.001f);
  }
  EXPECT_TRUE(GenerateCircularRandomPoints({}, -1, 1, 2).empty());
  struct Case {
    Vec3 axis;
    float angle;
    Vec3 want;
  };
  for (const Case& c : {Case{{0, 0, 1}, 0, {3, 1, 0}}, {{0, 0, 2}, 90, {1, 3, 0}}, {{0, 1, 0}, 90, {1, 1, -2}}})
    EXPECT_LT((GetRotPos({1, 0, 0}, c.axis, {1, 1, 0}, c.angle, 2) - c.want).Length(), 1e-5);
}

}  // namespace
