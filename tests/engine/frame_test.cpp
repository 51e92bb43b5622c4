#include "engine/frame.h"

#include "world.h"

namespace {

using testing::ElementsAre;

struct Witness : Component {
  std::string name;
  explicit Witness(std::string name) : name(std::move(name)) {}

  Task<> Routine() {
    Tell(name + " routine begins");
    co_await NextFrame();
    Tell(name + " routine");
    co_await FrameEnd();
    Tell(name + " frame end");
  }
  void OnWake() override { Tell(name + " wake"); }
  void OnEnable() override { Tell(name + " enable"); }
  void OnStart() override {
    Tell(name + " start");
    StartRoutine(Routine());
  }
  void OnFixedFrame() override { Tell(name + " fixed"); }
  void OnFrame() override { Tell(name + " frame"); }
  void OnLateFrame() override { Tell(name + " late"); }
  void OnBeforeDraw() override { Tell(name + " before draw"); }
  void OnDisable() override { Tell(name + " disable"); }
  void OnDestroy() override { Tell(name + " destroy"); }
};

using Frames = World;

TEST_F(Frames, CallbacksComeInTheirWrittenOrder) {
  engine.At(FrameStep::Input, Teller("input"));
  engine.At(FrameStep::Animation, Teller("animation"));
  engine.At(FrameStep::Layout, Teller("layout"));
  engine.At(FrameStep::Picture, Teller("picture"));
  Node* parent = Node::Create("parent");
  Node* child = Node::Create("child", parent);
  child->Add<Witness>("b");
  parent->Add<Witness>("a");
  EXPECT_THAT(TakeLog(), ElementsAre("b wake", "b enable", "a wake", "a enable"));

  engine.RunFrame(0.01);
  EXPECT_THAT(TakeLog(),
              ElementsAre("input", "b start", "b routine begins", "a start", "a routine begins", "b frame", "a frame",
                          "animation", "b late", "a late", "layout", "b before draw", "a before draw", "picture"));

  After(*parent, 0.01, [&] {
    Tell("timer");
    parent->DestroyLater();
  });
  Engine::Post(Teller("posted"));
  engine.RunFrame(0.01);
  EXPECT_THAT(TakeLog(), ElementsAre("posted", "input", "b fixed", "a fixed", "b frame", "a frame", "timer", "b routine",
                                  "a routine", "animation", "b late", "a late", "a disable", "b disable", "a destroy",
                                  "b destroy", "layout", "picture"));
}

}  // namespace
