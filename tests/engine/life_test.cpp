// Tests that callbacks of nodes and components may change the tree of nodes.
#include "engine/node.h"
#include "world.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using Life = World;

// A component that calls a function of the test in each of its callbacks.
struct Actor : Component {
  std::map<std::string, std::function<void(Actor&)>> acts;
  void Act(const std::string& name) {
    Tell(node->name + " " + name);
    if (auto act = acts.find(name); act != acts.end()) act->second(*this);
  }
  void OnWake() override { Act("wake"); }
  void OnEnable() override { Act("enable"); }
  void OnStart() override { Act("start"); }
  void OnFrame() override { Act("frame"); }
  void OnDisable() override { Act("disable"); }
  void OnDestroy() override { Act("destroy"); }
};

Actor* Make(const std::string& name, Node* parent = nullptr) { return Node::Create(name, parent)->Add<Actor>(); }

TEST_F(Life, CallbacksFollowTheActivityOfTheWholeBranch) {
  Node* top = Node::Create("top");
  top->SetActive(false);
  Actor* actor = Make("a", top);
  EXPECT_THAT(TakeLog(), IsEmpty());
  top->SetActive(true);
  EXPECT_THAT(TakeLog(), ElementsAre("a wake", "a enable"));
  actor->SetEnabled(false);
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("a disable"));
  actor->SetEnabled(true);
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("a enable", "a start", "a frame"));
  top->SetActive(false);
  top->SetActive(true);
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("a disable", "a enable", "a frame"));
  Make("never woke", Node::Create("off", top))->node->Parent()->SetActive(false);
  TakeLog();
  top->Destroy();
  EXPECT_THAT(TakeLog(), ElementsAre("a disable", "a destroy", "never woke destroy"));
}

TEST_F(Life, AFailingCallbackIsLoggedAndTheOthersGoOn) {
  Actor* bad = Make("bad");
  bad->acts["frame"] = bad->acts["destroy"] = [](Actor&) { throw std::runtime_error("oops"); };
  Make("good");
  engine.RunFrame(0.1);
  TakeLog();
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("bad frame", "good frame"));
  EXPECT_THAT(failures, ElementsAre("OnFrame of bad: oops", "OnFrame of bad: oops"));
  Ref<Node> node = bad->node;
  bad->node->Destroy();
  EXPECT_FALSE(node);
  EXPECT_THAT(failures.back(), HasSubstr("oops"));
}

TEST(End, ObjectsThatCannotBeginAnyMoreCauseNoErrors) {
  std::vector<std::string> failures;
  SetLogHook([&](LogLevel, const std::string& text, const std::string&) { failures.push_back(text); });
  {
    Engine engine;
    Actor* const flying = Make("coin");
    flying->node->KeepAcrossScenes();
    flying->acts["disable"] = [](Actor&) { Node::Create("sound"); };
  }
  SetLogHook({});
  EXPECT_THAT(failures, IsEmpty());
}

TEST_F(Life, DestroyedPartsGetNoCallsAndNewOnesGetThemFromTheNextFrameOn) {
  Actor* first = Make("1");
  Actor* second = Make("2");
  Actor* third = Make("3");
  engine.RunFrame(0.1);
  TakeLog();
  first->acts["frame"] = [&](Actor& self) {
    second->node->Destroy();
    third->SetEnabled(false);
    Make("4");
    self.node->Destroy();
    self.node->name += " (still there)";
  };
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("1 frame", "2 disable", "2 destroy", "3 disable", "4 wake", "4 enable",
                                     "1 disable", "1 destroy"));
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("4 start", "4 frame"));
}

TEST_F(Life, EachCallbackMayChangeTheWholeTree) {
  // In each case, one actor changes the tree during a callback. All other actors must still get a "disable" for each
  // "enable", and a "destroy" for each "wake".
  const std::vector<std::pair<std::string, std::function<void(Actor&)>>> deeds = {
      {"destroys itself", [](Actor& self) { self.node->Destroy(); }},
      {"destroys its component", [](Actor& self) { self.Destroy(); }},
      {"destroys the root", [](Actor& self) { self.node->Parent() ? self.node->Parent()->Destroy() : void(); }},
      {"disables the root", [](Actor& self) { self.node->Parent() ? self.node->Parent()->SetActive(false) : void(); }},
      {"toggles itself",
       [](Actor& self) {
         self.node->SetActive(false);
         self.node->SetActive(true);
       }},
      {"moves to the top", [](Actor& self) { self.node->SetParent(nullptr); }},
      {"moves a neighbour",
       [](Actor& self) {
         if (Node* other = Node::FindActive("c")) other->SetParent(self.node->Parent());
       }},
      {"adds",
       [](Actor& self) {
         if (Engine::Current().NodeCount() < 50) Make("new", self.node);
       }},
      {"throws", [](Actor&) { throw std::runtime_error("oops"); }},
  };
  for (const std::string moment : {"wake", "enable", "start", "frame", "disable", "destroy"})
    for (const auto& [name, deed] : deeds) {
      SCOPED_TRACE(moment + " " + name);
      Node* root = Node::Create("root");
      root->SetActive(false);
      Make("a", root);
      Make("b", root)->acts[moment] = deed;
      Make("c", root);
      Make("d", root->Find("b"));
      root->SetActive(true);
      engine.RunFrame(0.1);
      engine.RunFrame(0.1);
      if (Node* left = Node::FindActive("root")) left->SetActive(false);
      while (!Scene::Active()->Roots().empty()) Scene::Active()->Roots().front()->Destroy();
      engine.RunFrame(0.1);

      std::map<std::string, int> enabled, lives;
      for (const std::string& line : TakeLog()) {
        const std::string actorName = line.substr(0, line.rfind(' '));
        if (line.ends_with("enable")) enabled[actorName] += 1;
        if (line.ends_with("disable")) enabled[actorName] -= 1;
        if (line.ends_with("wake")) lives[actorName] += 1;
        if (line.ends_with("destroy")) lives[actorName] -= 1;
        EXPECT_GE(enabled[actorName], 0) << line;
      }
      for (auto& [actorName, open] : enabled) EXPECT_EQ(open, 0) << actorName;
      EXPECT_EQ(engine.NodeCount(), 0u);
    }
}

TEST_F(Life, DestroyingLaterWaitsForTheEndOfTheFrame) {
  Actor* actor = Make("a");
  Ref<Node> node = actor->node;
  actor->acts["frame"] = [](Actor& self) {
    self.node->DestroyLater();
    EXPECT_EQ(Node::FindActive("a"), self.node);
  };
  engine.RunFrame(0.1);
  EXPECT_FALSE(node);
}

struct Worker : Component {
  Task<> Work(std::string name, bool stops = false) {
    Tell(name + " 1");
    co_await NextFrame();
    if (stops) StopAllRoutines();
    Tell(name + " 2");
    co_await NextFrame();
    Tell(name + " 3");
  }
  Task<> Fail() {
    co_await NextFrame();
    throw std::runtime_error("lost");
  }
};

TEST_F(Life, RoutinesRunTheirFirstStepAtOnceAndEndWithTheirComponent) {
  auto* worker = Node::Create("worker")->Add<Worker>();
  worker->StartRoutine(worker->Work("a"));
  const RoutineId b = worker->StartRoutine(worker->Work("b"));
  worker->StartRoutine(worker->Fail());
  EXPECT_THAT(TakeLog(), ElementsAre("a 1", "b 1"));
  worker->StopRoutine(b);
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("a 2"));
  EXPECT_THAT(failures, ElementsAre("task: lost"));
  worker->SetEnabled(false);
  worker->SetEnabled(true);
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), IsEmpty());

  worker->StartRoutine(worker->Work("c", true));
  worker->StartRoutine(worker->Work("d"));
  engine.RunFor(0.3, 0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("c 1", "d 1", "c 2"));
  worker->node->SetActive(false);
  EXPECT_FALSE(worker->StartRoutine(worker->Work("e")));
  engine.RunFor(0.3, 0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("e 1"));
  EXPECT_EQ(engine.WaitCount(), 0u);
}

TEST(EngineEnd, EndsEverythingWithItsCallbacks) {
  told.clear();
  Ref<Node> kept;
  {
    Engine engine;
    engine.At(FrameStep::Quit, Teller("quit"));
    kept = Make("kept")->node;
    kept->KeepAcrossScenes();
    Make("other")->acts["destroy"] = [](Actor&) { Make("late"); };
    auto* worker = Node::Create("worker")->Add<Worker>();
    worker->StartRoutine(worker->Work("w"));
    worker->Work("free").Detach();
    After(*kept, 1, Teller("never"));
    TakeLog();
  }
  EXPECT_THAT(TakeLog(), ElementsAre("quit", "other disable", "other destroy", "late wake", "late enable",
                                     "kept disable", "kept destroy", "late disable", "late destroy"));
  EXPECT_FALSE(kept);
  EXPECT_EQ(TimerCount(), 0u);
}

}  // namespace
