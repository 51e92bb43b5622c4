#include "engine/animation.h"

#include "base/time_units.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/skeleton.h"
#include "engine/ui/canvas.h"
#include "world.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Animations = World;

AssetRef<ClipSet> Clips() {
  using What = AnimationClip::What;
  auto set = std::make_shared<ClipSet>();
  set->clips.push_back({.name = "open",
                        .length = 2,
                        .tracks = {{What::Scale, {{0, {0, 0, 1}}, {1, {1, 1, 1}}, {2, {1, 1, 1}}}},
                                   {What::Opacity, {{0, {0, 0}}, {2, {1, 0}}}, "icon"},
                                   {What::Active, {{0, {0, 0}}, {1.5f, {1, 0}}}, "late"}},
                        .events = {{0.5f, "half a second"}, {1.9f, "nearly"}}});
  set->clips.push_back({.name = "beat", .length = 0.5f, .loop = true, .events = {{0.25f, "beat"}}});
  return set;
}

TEST_F(Animations, AClipMovesThePartsInItsTracks) {
  Node* node = Node::Create("chest");
  Node* icon = Node::Create("icon", node);
  Node* late = Node::Create("late", node);
  auto* player = node->Add<ClipPlayer>();
  player->clips = Clips();
  player->onEvent = Tell;
  player->onEnd = Teller("end");
  EXPECT_FALSE(player->Play("none"));
  EXPECT_TRUE(player->Play("open"));
  engine.RunFrame(0.5);
  EXPECT_EQ(node->scale.x, 0.5f);
  EXPECT_EQ(icon->Get<CanvasGroup>()->alpha, 0.25f);
  EXPECT_FALSE(late->ActiveSelf());
  engine.RunFrame(1);
  EXPECT_TRUE(late->ActiveSelf());
  engine.RunFrame(1);
  EXPECT_FALSE(player->Playing());
  EXPECT_THAT(TakeLog(), ElementsAre("half a second", "nearly", "end"));

  player->Play("beat");
  for (int i = 0; i < 4; ++i) engine.RunFrame(0.25);
  EXPECT_THAT(TakeLog(), ElementsAre("beat", "end", "beat", "end"));
  node->scale = {};
  EXPECT_TRUE(player->HoldAtEnd("open"));
  engine.RunFrame(1);
  EXPECT_EQ(node->scale.x, 1);
}

TEST_F(Animations, ACopyPlaysTheSameClipAsItsOriginal) {
  auto* const player = Node::Create("row")->Add<ClipPlayer>();
  player->clips = Clips(), player->clip = "open", player->speed = 2;
  auto* const copy = player->node->Copy()->Get<ClipPlayer>();
  engine.RunFrame(0.25);
  EXPECT_EQ(copy->Current().Name(), "open");
  EXPECT_EQ(copy->node->scale.x, 0.5F);
}

TEST_F(Animations, EachTrackChangesItsOwnPart) {
  using What = AnimationClip::What;
  Node& node = *Node::Create("door");
  AnimationClip{.tracks = {{What::Position, {{0, {0, 0}}, {1, {40, 20}}}},
                           {What::Rotation, {{0, {}}, {1, {0, 0, 90}}}},
                           {What::Scale, {{0.5F, {1, 1, 1}}, {1, {3, 2, 1}}}},
                           {What::Opacity, {{0, {1, 0}}, {1, {0, 0}}}}}}
      .Pose(node, 0.75F);
  EXPECT_EQ(node.anchoredPosition, Vec2(30, 15));
  EXPECT_EQ(node.rotation, Vec3(0, 0, 67.5F));
  EXPECT_EQ(node.scale, Vec3(2, 1.5F, 1));
  EXPECT_EQ(node.Get<CanvasGroup>()->alpha, 0.25F);
}

TEST_F(Animations, WithoutClipsEveryMotionLastsASecondAndLeavesNoTrace) {
  Node* node = Node::Create("dialog");
  auto* animator = node->Add<Animator>();
  animator->onStateEnd = [](const std::string& state) { Tell(state + " ended"); };
  animator->SetInteger("IntState", 2);
  EXPECT_EQ(animator->StateName(), "");
  engine.RunFrame(0.05);
  EXPECT_EQ(animator->StateName(), "IntState 2");
  EXPECT_EQ(animator->StateLength(), 1);
  EXPECT_EQ(animator->Length("whatever"), 1);
  EXPECT_LT(node->sway.stretch.x, 1) << "it comes in";
  animator->SetInteger("IntState", 2);
  engine.RunFrame(0.95);
  EXPECT_NEAR(node->sway.stretch.x, 1, 1e-5);
  EXPECT_THAT(TakeLog(), ElementsAre("IntState 2 ended"));
  for (int i = 0; i < 2; ++i) animator->SetInteger("IntState", 3);
  engine.RunFrame(0.05);
  EXPECT_EQ(animator->StateName(), "IntState 3") << "said twice, it counts as well";
  animator->SetTrigger("shake");
  engine.RunFrame(0.1);
  EXPECT_TRUE(animator->InState("shake"));
  animator->Play("Effect_SuperBet_Start", 1);
  engine.RunFrame(0.1);
  EXPECT_GE(animator->NormalizedTime(), 1);
  EXPECT_THAT(TakeLog(), IsEmpty()) << "it began at its end";
  node->SetActive(false);
  node->SetActive(true);
  EXPECT_EQ(animator->GetInteger("IntState"), 0);
}

TEST_F(Animations, AFigureIdlesAfterAWeekAsOnTheFirstDay) {
  // A week in seconds. The idle animation ends exactly then, so the figure must look as at the beginning.
  Node& figure = *Node::Create("wolf");
  Playback idle({}, "idle", true);
  const auto heights = [&] {
    std::vector<float> heights;
    for (int i = 0; i < 60; ++i) {
      idle.Advance(figure, 1 / 60.F, {});
      heights.push_back(figure.sway.stretch.y);
    }
    return heights;
  };
  const std::vector<float> first = heights();
  for (int i = 1; i < kWeekSeconds; ++i) idle.Advance(figure, 1, {});
  EXPECT_THAT(heights(), testing::Pointwise(testing::FloatNear(1e-3F), first));
}

TEST_F(Animations, TheNameOfAMotionTellsWhetherItsNodeStaysOrGoes) {
  struct Case {
    const char* name;
    MotionFamily family;
  };
  using enum MotionFamily;
  for (const Case& each : {Case{"Effect_SuperBet_End", Out},
                           {"BigWin_Start", In},
                           {"start", Win},
                           {"wheel_win_3", Win},
                           {"IntState 1", In},
                           {"IntState 11", Out},
                           {"Open 0", Still},
                           {"play_loop", Idle},
                           {"egg_crack", Break},
                           {"tingpai", Hit}})
    EXPECT_EQ(FamilyOf(each.name), each.family) << each.name;

  const auto endOf = [this](const char* name, Vec2 size) {
    Node* node = Node::Create("sign");
    node->sizeDelta = size;
    node->Add<ClipPlayer>()->Play(name);
    engine.RunFrame(1);
    return node->ToParent().a;
  };
  EXPECT_EQ(endOf("end", {100, 100}), 0);
  EXPECT_EQ(endOf("end", {720, 1560}), 1) << "buttons would leave the screen";
  EXPECT_NEAR(endOf("start", {100, 100}), 1, 1e-4);
}

TEST_F(Animations, ASkeletonGoesBackToItsRestingAnimation) {
  auto* host = Node::Create("host")->Add<Skeleton>();
  host->resting = "idle";
  host->OnEnable();
  EXPECT_EQ(host->Current()->motion.Name(), "idle");
  host->Set(0, "win", false);
  engine.RunFor(1.5, 0.25);
  EXPECT_EQ(host->Current()->motion.Name(), "idle");
}

TEST_F(Animations, AControllersRulesLeadFromStateToState) {
  auto controller = std::make_shared<AnimatorController>();
  for (const char* name : {"idle", "open", "hit", "close"}) controller->clips.push_back({.name = name, .length = 0.5f});
  controller->start = "idle";
  controller->rules = {{"Hit", 1, "hit", "open"}, {"IntState", 1, "open", "idle"}, {"IntState", 11, "close", ""}};
  auto* animator = Node::Create("dialog")->Add<Animator>();
  animator->SetController(controller);
  std::vector<std::string> states;
  const auto step = [&] {
    engine.RunFrame(0.1);
    states.push_back(animator->StateName());
  };
  step();
  animator->SetTrigger("Hit");
  step();
  animator->SetInteger("IntState", 1);
  step();
  step();
  step();
  animator->SetInteger("IntState", 11);
  step();
  EXPECT_THAT(states, ElementsAre("idle", "idle", "open", "hit", "hit", "close"));
  EXPECT_EQ(animator->Length("close"), 0.5f);
  EXPECT_EQ(animator->Length("none"), 0);
  EXPECT_TRUE(animator->node->Copy()->Get<Animator>()->InState("idle"));
}

TEST_F(Animations, ASkeletonPlaysAndQueuesAnimationsOnItsTracks) {
  auto* symbol = Node::Create("symbol")->Add<Skeleton>();
  symbol->clips = Clips();
  symbol->onStart = Teller("start");
  symbol->onComplete = [symbol] { Tell(symbol->Current()->motion.Name() + " complete"); };
  EXPECT_EQ(symbol->Set(0, "none", false), nullptr);
  EXPECT_EQ(symbol->Length("open"), 2);
  EXPECT_EQ(symbol->Length("none"), 0);

  symbol->Set(0, "beat", true);
  EXPECT_THAT(TakeLog(), ElementsAre("start"));
  engine.RunFrame(0.25);
  symbol->Queue(0, "open", false)->onEnd = Teller("open gone");
  EXPECT_EQ(symbol->Current()->motion.Name(), "beat");
  engine.RunFrame(0.25);
  EXPECT_THAT(TakeLog(), ElementsAre("beat complete", "start"));
  engine.RunFor(3, 0.25);
  EXPECT_THAT(TakeLog(), ElementsAre("open complete"));
  EXPECT_EQ(symbol->Current()->motion.Name(), "open") << "it stays on its last picture";

  symbol->color = {1, 0, 0, 1};
  symbol->Stop();
  EXPECT_EQ(symbol->color, Color());
  EXPECT_EQ(symbol->Current(), nullptr);
  EXPECT_THAT(TakeLog(), ElementsAre("open gone"));
}

TEST_F(Animations, ACallbackMayReplaceItsOwnAnimation) {
  auto* symbol = Node::Create("symbol")->Add<Skeleton>();
  symbol->Set(0, "play", false)->onComplete = [symbol] {
    symbol->Set(0, "play2", false)->onComplete = [symbol] { symbol->node->Destroy(); };
    symbol->Queue(0, "loop", true);
    symbol->Set(3, "blink", true);
  };
  Ref<Node> node = symbol->node;
  engine.RunFor(1.5, 0.25);
  EXPECT_EQ(symbol->Current()->motion.Name(), "play2");
  engine.RunFor(1, 0.25);
  EXPECT_FALSE(node);
  EXPECT_THAT(failures, IsEmpty());
}

TEST_F(Animations, AnimationsRunOnInRealTimeWhereTheTreeSaysSo) {
  Node* social = Node::Create("social");
  auto* animator = Node::Create("animator", social)->Add<Animator>();
  auto* frozen = Node::Create("frozen")->Add<Skeleton>();
  animator->Play("win");
  frozen->Set(0, "play", true);
  Time::SetScale(0);
  social->SetRealTime();
  engine.RunFor(0.5);
  EXPECT_NEAR(animator->NormalizedTime(), 0.5, 1e-4);
  EXPECT_EQ(frozen->Current()->motion.Time(), 0);
}

TEST_F(Animations, BoxCollidersTouchWithTheirEdges) {
  const auto box = [](Vec3 at, Vec2 size) {
    Node* node = Node::Create("box");
    node->SetPosition(at);
    node->sizeDelta = size;
    return node->Add<BoxCollider>();
  };
  BoxCollider* fish = box({0, 0}, {10, 10});
  EXPECT_TRUE(fish->Touches(*box({10, 10}, {10, 10})));
  EXPECT_FALSE(fish->Touches(*box({10.1f, 0}, {10, 10})));
  EXPECT_FALSE(fish->Touches(*box({0, 0, 5}, {10, 10})));
  fish->node->scale = {2, 1, 1};
  fish->node->rotation.z = 90;
  fish->offset = {5, 0};
  EXPECT_NEAR(fish->Bounds().Top(), 20, 1e-4);
  EXPECT_NEAR(fish->Bounds().Right(), 5, 1e-4);
}

}  // namespace
