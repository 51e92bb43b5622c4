#include "engine/time.h"

#include <thread>

#include "world.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Timing = World;

Task<> Wait(std::string name, FrameWait (*wait)(double), double seconds) {
  co_await wait(seconds);
  Tell(name);
}

TEST_F(Timing, WaitsEndByTheirClockInTheOrderOfTheirCalls) {
  Wait("game 0.5", Seconds, 0.5).Detach();
  Wait("real 0.5", RealSeconds, 0.5).Detach();
  Wait("game 0.25", Seconds, 0.25).Detach();
  Wait("again 0.5", Seconds, 0.5).Detach();
  Time::SetScale(0.5f);
  for (int i = 0; i < 5; ++i) engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("game 0.25", "real 0.5"));
  for (int i = 0; i < 5; ++i) engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("game 0.5", "again 0.5"));
  Time::SetScale(0);
  Wait("none", Seconds, 0).Detach();
  EXPECT_THAT(TakeLog(), IsEmpty());
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("none")) << "a frame, though game time stands still";
}

TEST_F(Timing, AWaitTakesAsManyFramesAsFitIntoIt) {
  for (double seconds : {0.1, 0.8, 1.0, 10.0}) {
    Wait("over", Seconds, seconds).Detach();
    const long start = Time::Frame();
    while (TakeLog().empty()) engine.RunFrame(1.0 / 60);
    EXPECT_EQ(Time::Frame() - start, std::lround(seconds * 60));
  }
  const long start = Time::Frame();
  engine.RunFor(0.8);
  EXPECT_EQ(Time::Frame() - start, 48);
}

Task<> AskUntil(int& value, int wanted) {
  co_await Until([&value, wanted] {
    if (value < 0) throw std::runtime_error("no value");
    return value == wanted;
  });
  Tell(std::to_string(wanted));
}

TEST_F(Timing, AConditionIsCheckedOnceAFrame) {
  int value = 1;
  AskUntil(value, 1).Detach();
  EXPECT_THAT(TakeLog(), ElementsAre("1"));
  AskUntil(value, 2).Detach();
  AskUntil(value, 3).Detach();
  engine.RunFrame(0.1);
  value = 3;
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("3"));
  value = -1;
  engine.RunFrame(0.1);
  EXPECT_THAT(failures, ElementsAre("task: no value"));
  EXPECT_EQ(engine.WaitCount(), 0u);
}

TEST_F(Timing, TimersRingUntilTheyAreCancelledOrTheirOwnerEnds) {
  Node* owner = Node::Create("owner");
  TimerId twice;
  int rings = 0;
  twice = Every(*owner, 0.2, [&] {
    Tell("every");
    if (++rings == 2) Cancel(twice);
  });
  After(*owner, 0.1, [&] {
    Tell("after");
    After(*owner, 0, Teller("at once"));
  });
  After(*owner, 0.1, [] { throw std::runtime_error("bad timer"); });
  Every(*owner, 0.5, [&] { owner->Destroy(); });
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("after"));
  engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("at once", "every"));
  for (int i = 0; i < 5; ++i) engine.RunFrame(0.1);
  EXPECT_THAT(TakeLog(), ElementsAre("every"));
  EXPECT_EQ(TimerCount(), 0u);
  EXPECT_THAT(failures, ElementsAre("timer: bad timer"));
}

struct Stepper : Component {
  void OnFixedFrame() override { Tell("step"); }
};

TEST_F(Timing, FixedStepsFollowGameTime) {
  Node::Create("stepper")->Add<Stepper>();
  std::vector<std::size_t> steps;
  for (double seconds : {0.01, 0.01, 0.05, 0.01}) {
    engine.RunFrame(seconds);
    steps.push_back(TakeLog().size());
  }
  EXPECT_THAT(steps, ElementsAre(0, 1, 2, 1));
}

TEST_F(Timing, TheWallClockRunsWithRealTimeFromWhereItWasSet) {
  Time::SetWallMillis(1'000'000);
  Time::SetScale(0);
  engine.RunFor(2.5);
  EXPECT_EQ(Time::WallMillis(), 1'002'500);
}

TEST_F(Timing, OtherThreadsPostToTheMainThread) {
  std::thread([] {
    for (int i = 0; i < 100; ++i) Engine::Post([i] { Tell(std::to_string(i)); });
    Engine::Post([] { throw std::runtime_error("bad answer"); });
  }).join();
  engine.RunFrame(0.1);
  EXPECT_EQ(told.size(), 100u);
  EXPECT_EQ(TakeLog().back(), "99");
  EXPECT_THAT(failures, ElementsAre("posted call: bad answer"));

  std::jthread late([] {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    Engine::Post(Teller("late"));
  });
  Engine::RunPosted(10);
  EXPECT_THAT(TakeLog(), ElementsAre("late"));
}

}  // namespace
