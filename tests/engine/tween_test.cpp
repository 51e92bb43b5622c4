#include "engine/tween.h"

#include "engine/node.h"
#include "world.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Tweening : World {
  Node* node = Node::Create("node");
  float value = 0;
  Tween* To(float to, float seconds) {
    return TweenTo([this] { return value; }, [this](float v) { value = v; }, to, seconds);
  }
};

TEST_F(Tweening, AValueMovesOutQuadFromItsValueAfterTheDelay) {
  To(10, 1)->SetDelay(0.5f)->OnComplete(Teller("done"));
  engine.RunFor(0.25);
  value = 2;
  engine.RunFor(0.75);
  EXPECT_FLOAT_EQ(value, 2 + 8 * 0.75f);
  engine.RunFor(0.5);
  EXPECT_EQ(value, 10);
  EXPECT_THAT(TakeLog(), ElementsAre("done"));
  EXPECT_EQ(Tweens::Count(), 0u);
}

TEST_F(Tweening, EasingsMeetTheirKnownPoints) {
  struct Case {
    Ease ease;
    float at, value;
  };
  for (auto [ease, at, expected] :
       {Case{Ease::InSine, 0.5f, 0.29289f}, Case{Ease::InQuad, 0.5f, 0.25f}, Case{Ease::OutCubic, 0.5f, 0.875f},
        Case{Ease::InOutQuad, 0.25f, 0.125f}, Case{Ease::OutExpo, 0.5f, 0.96875f}, Case{Ease::InCirc, 0.6f, 0.2f},
        Case{Ease::InBack, 0.5f, -0.0876975f}, Case{Ease::OutBack, 0.5f, 1.0876975f},
        Case{Ease::InOutBack, 0.25f, -0.0996818f}, Case{Ease::OutBounce, 0.5f, 0.765625f},
        Case{Ease::InBounce, 0.1f, 0.011875f}})
    EXPECT_NEAR(Eased(ease, at), expected, 1e-5) << int(ease);
  for (int ease = 0; ease <= int(Ease::InOutBounce); ++ease) {
    EXPECT_EQ(Eased(Ease(ease), 0), 0) << ease;
    EXPECT_EQ(Eased(Ease(ease), 1), 1) << ease;
    EXPECT_NEAR(Eased(Ease(ease), 0.49999f), Eased(Ease(ease), 0.50001f), 1e-2) << ease;
  }
}

TEST_F(Tweening, StepsOfASequenceFollowTheRules) {
  Tween* inner = Sequence()->AppendInterval(0.5f)->AppendCallback(Teller("1.0 inner"))->AppendInterval(1);
  Sequence(*node)
      ->Append(To(1, 0.5f)->OnComplete(Teller("0.5 value")))
      ->AppendCallback(Teller("0.5 call"))
      ->Append(inner)                                // ends at 2 seconds
      ->Join(Delayed(0.25f, Teller("0.75 joined")))  // starts together with `inner`
      ->AppendInterval(1)                            // ends at 3 seconds
      ->Join(Delayed(0.5f, Teller("2.5 joined")))    // starts together with the interval
      ->InsertCallback(0.25f, Teller("0.25 call"))
      ->AppendCallback(Teller("3.0 call"))
      ->OnComplete(Teller("3.0 done"));
  for (int i = 1; i <= 12; ++i) {
    engine.RunFrame(0.25);
    for (auto& line : TakeLog()) EXPECT_FLOAT_EQ(std::stof(line), float(i) * 0.25f) << line;
  }
  EXPECT_EQ(Tweens::Count(), 0u);
}

TEST_F(Tweening, OneLongFrameRunsASequenceInItsOrder) {
  Sequence()
      ->Append(To(1, 0.5f)->OnComplete(Teller("first")))
      ->AppendCallback([&] {
        Tell("at " + std::to_string(int(value)));
        value = 5;
      })
      ->Append(To(1, 0.5f)->SetRelative())
      ->SetLoops(2)
      ->OnStepComplete(Teller("loop"))
      ->OnComplete(Teller("done"));
  engine.RunFrame(10);
  EXPECT_THAT(TakeLog(), ElementsAre("first", "at 1", "loop", "first", "at 1", "loop", "done"));
  EXPECT_EQ(value, 6);
}

TEST_F(Tweening, LoopsRestartSwingOrGoOn) {
  const auto at = [this](Loop loop, float seconds) {
    value = 0;
    Tween* tween = To(10, 1)->SetEase(Ease::Linear)->SetLoops(3, loop);
    engine.RunFrame(seconds);
    const float now = value;
    tween->Complete();
    return std::pair(now, value);
  };
  EXPECT_EQ(at(Loop::Restart, 1.25f), std::pair(2.5f, 10.f));
  EXPECT_EQ(at(Loop::Yoyo, 1.25f), std::pair(7.5f, 10.f));
  EXPECT_EQ(at(Loop::Incremental, 1.25f), std::pair(12.5f, 30.f));

  value = 0;
  Sequence()->Append(To(10, 1)->SetEase(Ease::Linear))->AppendInterval(1)->SetLoops(-1, Loop::Incremental);
  engine.RunFrame(4.5);
  EXPECT_EQ(value, 25);
}

TEST_F(Tweening, TweensAreFoundByIdAndTargetAndEndAsAsked) {
  Node* other = Node::Create("other");
  const auto start = [&] {
    Tweens::KillAll();
    node->scale = other->scale = {1, 1, 1};
    ScaleTo(*node, 2, 1)->SetId("Open")->OnComplete(Teller("open"));
    ScaleTo(*other, 2, 1)->SetId("Open")->OnComplete(Teller("other"));
    ScaleTo(*other, 3, 1)->SetId(7)->OnKill(Teller("seven"));
    engine.RunFrame(0.5);
    told.clear();
  };
  start();
  EXPECT_EQ(Tweens::Kill("Open", Ending::Complete), 2);
  EXPECT_EQ(node->scale.x, 2);
  EXPECT_THAT(TakeLog(), ElementsAre("open", "other"));
  start();
  EXPECT_EQ(Tweens::Kill(other), 2);
  EXPECT_EQ(node->scale.x, 1.75f);
  EXPECT_THAT(TakeLog(), ElementsAre("seven"));
  start();
  EXPECT_EQ(Tweens::Kill(*other, "Open"), 1);
  EXPECT_TRUE(Tweens::IsTweening(7));
  start();
  EXPECT_EQ(Tweens::KillAll(std::array<TweenKey, 2>{TweenKey(7), TweenKey(node)}), 1);
  EXPECT_TRUE(Tweens::IsTweening("Open"));
}

TEST_F(Tweening, CompletingASequenceSetsTheEndOfEachStepWithoutItsCallbacks) {
  Tween* sequence = Sequence()
                        ->Append(To(3, 1)->OnComplete(Teller("step")))
                        ->AppendCallback(Teller("call"))
                        ->Append(ScaleTo(*node, 2, 1))
                        ->OnComplete(Teller("done"));
  engine.RunFrame(0.5);
  sequence->Complete();
  EXPECT_EQ(value, 3);
  EXPECT_EQ(node->scale.x, 2);
  EXPECT_THAT(TakeLog(), ElementsAre("done"));
}

TEST_F(Tweening, ADestroyedTargetEndsItsTweenAndLeavesAGapInASequence) {
  Node* coin = Node::Create("coin");
  Ref<Tween> bound = Sequence(*coin)->AppendInterval(1)->AppendCallback(Teller("bound"));
  MoveTo(*coin, {5, 0}, 1)->SetTarget(*node);
  Sequence(*node)->Append(MoveTo(*coin, {5, 0}, 1))->AppendCallback(Teller("after the gap"));
  engine.RunFrame(0.5);
  coin->Destroy();
  EXPECT_FALSE(bound);
  EXPECT_EQ(Tweens::Count(), 1u);
  engine.RunFrame(0.4);
  EXPECT_THAT(TakeLog(), IsEmpty());
  engine.RunFrame(0.2);
  EXPECT_THAT(TakeLog(), ElementsAre("after the gap"));
  EXPECT_THAT(failures, IsEmpty());
}

TEST_F(Tweening, CallbacksMayEndRestartOrExtendTheirTween) {
  Tween* sequence = Sequence();
  sequence->AppendCallback([&, sequence] {
    for (int i = 0; i < 20; ++i) sequence->AppendCallback(Teller("added"));
  });
  sequence->AppendCallback([&, sequence] { sequence->Kill(); })->AppendCallback(Teller("never"));
  sequence->OnKill([&] { To(1, 0.1f)->OnComplete([&] { node->Destroy(); }); });
  ScaleTo(*node, 2, 5);
  engine.RunFor(0.5);
  EXPECT_EQ(Tweens::Count(), 0u);
  EXPECT_EQ(value, 1);
  EXPECT_THAT(TakeLog(), IsEmpty());
}

TEST_F(Tweening, AFailingCallbackIsSkippedAndAFailingSetterEndsItsTween) {
  Sequence()->AppendCallback([] { throw std::runtime_error("lost"); })->AppendCallback(Teller("next"));
  TweenTo([] { return 0.f; }, [](float) { throw std::runtime_error("gone"); }, 1, 1);
  To(1, 0.5f);
  engine.RunFor(0.5);
  EXPECT_THAT(failures, ElementsAre("tween callback: lost", "tween: gone"));
  EXPECT_THAT(TakeLog(), ElementsAre("next"));
  EXPECT_EQ(value, 1);
}

Task<> Await(Tween* tween) {
  const bool completed = co_await tween->Finished();
  Tell(completed ? "completed" : "killed");
}

TEST_F(Tweening, ATaskLearnsHowATweenEnded) {
  Await(To(1, 0.1f)).Detach();
  Await(ScaleTo(*node, 2, 5)).Detach();
  Await(To(1, 50)).Detach();
  engine.RunFor(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("completed"));
  node->Destroy();
  EXPECT_THAT(TakeLog(), IsEmpty()) << "not in the middle of the destruction";
  engine.RunFrame(0);
  EXPECT_THAT(TakeLog(), ElementsAre("killed"));
}

TEST_F(Tweening, ASubtreeCanGoByRealTime) {
  Node* below = Node::Create("below", node);
  ScaleTo(*below, 2, 1);
  To(1, 1);
  Time::SetScale(0);
  node->SetRealTime();
  AnchorMoveTo(*below, {4, 0}, 1);
  engine.RunFor(1);
  EXPECT_EQ(below->scale.x, 2);
  EXPECT_EQ(below->anchoredPosition.x, 4);
  EXPECT_EQ(value, 0);
}

TEST_F(Tweening, APathPassesItsPointsAtAnEvenPaceAndOvershootsStraightOn) {
  node->SetPosition({0, 0, 3});
  Tween* path = PathTo(*node, {{0, 0, 3}, {10, 0, 3}, {10, 30, 3}}, 1)->SetEase(Ease::Linear);
  float length = 0, longest = 0;
  for (int i = 0; i < 100; ++i) {
    const Vec3 before = node->Position();
    engine.RunFrame(0.01);
    const float step = (node->Position() - before).Length();
    length += step, longest = std::max(longest, step);
  }
  EXPECT_LT(longest, length / 100 * 1.15f);
  EXPECT_EQ(node->Position(), Vec3(10, 30, 3));
  EXPECT_EQ(Tweens::Count(), 0u) << path;

  PathTo(*node, {{20, 30, 3}}, 1)->SetEase(Ease::InOutBack);
  engine.RunFrame(0.25);
  EXPECT_NEAR(node->Position().x, 10 - 10 * 0.0996818f, 1e-3);
  engine.RunFrame(0.5);
  EXPECT_NEAR(node->Position().x, 20 + 10 * 0.0996818f, 1e-3);
  EXPECT_NEAR(node->Position().y, 30, 1e-3);
}

TEST_F(Tweening, RelativeMovesOfOneNodeAddUp) {
  LocalMoveBy(*node, {0, -10}, 1);
  engine.RunFrame(0.5);
  LocalMoveBy(*node, {6, -10}, 1);
  engine.RunFor(1.5);
  EXPECT_NEAR(node->LocalPosition().y, -20, 1e-4);
  EXPECT_NEAR(node->LocalPosition().x, 6, 1e-4);
}

// Checks each kind of tween at the beginning, after half of the time, and at the end.
TEST_F(Tweening, EachKindMovesThePartInItsName) {
  const Vec3 from{2, 4, 0}, to{6, 10, 0}, half{4, 7, 0};
  Node* const parent = Node::Create("parent");
  parent->SetPosition({100, 0, 0});
  node->SetParent(parent, Keep::Local);
  node->sizeDelta = {10, 10};
  const struct {
    const char* name;
    std::function<Tween*()> start;
    std::function<Vec3()> now;
    Vec3 from, half, to;
  } kinds[] = {
      {"LocalMoveTo", [&] { return LocalMoveTo(*node, to, 1); }, [&] { return node->LocalPosition(); }, from, half, to},
      {"MoveTo", [&] { return MoveTo(*node, to + Vec3{100, 0, 0}, 1); }, [&] { return node->LocalPosition(); }, from,
       half, to},
      {"LocalMoveBy", [&] { return LocalMoveBy(*node, to - from, 1); }, [&] { return node->LocalPosition(); }, from,
       half, to},
      {"AnchorMoveTo", [&] { return AnchorMoveTo(*node, to, 1); }, [&] { return Vec3(node->anchoredPosition); }, from,
       half, to},
      {"ScaleTo",
       [&] { return ScaleTo(*node, Vec3{3, 5, 1}, 1); },
       [&] { return node->scale; },
       {1, 1, 1},
       {2, 3, 1},
       {3, 5, 1}},
      {"RotateTo",
       [&] { return RotateTo(*node, {0, 0, 90}, 1); },
       [&] { return node->rotation; },
       {},
       {0, 0, 45},
       {0, 0, 90}},
      {"SizeTo",
       [&] { return SizeTo(*node, {20, 40}, 1); },
       [&] { return Vec3(node->sizeDelta); },
       {10, 10, 0},
       {15, 25, 0},
       {20, 40, 0}},
      {"JumpTo", [&] { return JumpTo(*node, to, 30, 1, 1); }, [&] { return node->LocalPosition(); }, from,
       half + Vec3{0, 30, 0}, to},
      {"two jumps", [&] { return JumpTo(*node, to, 30, 2, 1); }, [&] { return node->LocalPosition(); }, from, half, to},
      {"a path", [&] { return PathTo(*node, {to}, 1, Path::Linear, Space::Local); },
       [&] { return node->LocalPosition(); }, from, half, to},
      {"a path in the world", [&] { return PathTo(*node, {to + Vec3{100, 0, 0}}, 1, Path::Linear, Space::World); },
       [&] { return node->LocalPosition(); }, from, half, to},
      {"PunchScale",
       [&] { return PunchScale(*node, {1, 2, 0}, 1, 1, 1); },
       [&] { return node->scale; },
       {1, 1, 1},
       {1.5F, 2, 1},
       {1, 1, 1}},
  };
  const auto isAt = [](Vec3 a, Vec3 b) { return (a - b).Length() < 1e-3F; };
  for (const auto& kind : kinds) {
    node->SetLocalPosition(from);
    kind.start()->SetEase(Ease::Linear);
    engine.RunFrame(0);
    EXPECT_TRUE(isAt(kind.now(), kind.from)) << kind.name;
    engine.RunFrame(0.5);
    EXPECT_TRUE(isAt(kind.now(), kind.half)) << kind.name;
    engine.RunFrame(0.6);
    EXPECT_TRUE(isAt(kind.now(), kind.to)) << kind.name;
    node->scale = {1, 1, 1}, node->rotation = {}, node->sizeDelta = {10, 10};
  }
}

TEST_F(Tweening, AShakeEndsWhereItBegan) {
  node->SetLocalPosition({5, 6, 0});
  ShakePosition(*node, 1, {10, 0, 0}, 20);
  float left = 0, right = 0, late = 0;
  for (int i = 0; i < 60; ++i) {
    engine.RunFrame(1.0 / 60);
    const float away = node->LocalPosition().x - 5;
    EXPECT_EQ(node->LocalPosition().y, 6);
    left = std::min(left, away), right = std::max(right, away);
    if (i > 50) late = std::max(late, std::abs(away));
  }
  EXPECT_LT(left, -2);
  EXPECT_GT(right, 2);
  EXPECT_LT(late, 2);
  engine.RunFrame(0.1);
  EXPECT_EQ(node->LocalPosition(), Vec3(5, 6, 0));
}

TEST_F(Tweening, OverlappingShakesEndWhereTheFirstOneBegan) {
  for (int i = 0; i < 3; ++i) {
    ShakePosition(*node, 1, {10, 0, 0});
    PunchScale(*node, {1, 1, 0}, 1, 1);
    engine.RunFor(0.3);
  }
  engine.RunFor(1);
  EXPECT_EQ(node->LocalPosition(), Vec3(0, 0, 0));
  EXPECT_EQ(node->scale, Vec3(1, 1, 1));
}

}  // namespace
