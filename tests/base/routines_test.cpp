#include "../engine/world.h"

#include "base/async_request.h"
#include "base/texts.h"
#include "base/uinty_timer.h"

namespace {

struct Routines : World {
  Routines() { CoroutineManager::Instance().Initialize(); }
  std::size_t Running() const { return Node::FindActive("___CoroutineRoot")->Children().size(); }
  void Frame() { engine.RunFrame(0.1); }
};

Task<> TwoFrames() {
  Tell("start");
  co_await NextFrame();
  co_await NextFrame();
  Tell("end");
}

Task<> AwaitRoutine(CoroutineRequest<>& request) {
  co_await request.Start(TwoFrames);
  Tell("resumed");
}

TEST_F(Routines, AHandlerLivesOneFrameLongerThanItsRoutine) {
  CoroutineRequest request;
  AwaitRoutine(request).Detach();
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"start"});
  EXPECT_TRUE(request.Handler->IsRunning);
  Frame();
  Frame();
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"end", "resumed"}));
  ASSERT_TRUE(request.Handler);
  EXPECT_TRUE(request.Handler->IsCompleted && !request.Handler->IsRunning);
  Frame();
  EXPECT_FALSE(request.Handler);
  EXPECT_EQ(Running(), 0u);
  CoroutineManager::Instance().Stop(request.Handler);  // the routine has ended already, so this must do nothing
}

struct Sum : AsyncRequest<Sum> {
  int value = 0;
};
enum class Ending { Result, Failure, Never };

Task<> Add(std::shared_ptr<Sum> request, int frames, Ending ending) {
  for (int i = 0; i < frames; ++i) co_await NextFrame();
  if (ending == Ending::Never) co_await Until([] { return false; });
  if (ending == Ending::Failure) throw std::runtime_error("no sum");
  request->value = 7;
  request->SetResult(request);
}

AsyncOperation<Sum> Start(const std::shared_ptr<Sum>& request, int frames, Ending ending) {
  return request->Start([=] { return Add(request, frames, ending); });
}

Task<> AwaitSum(AsyncOperation<Sum> sum) {
  struct Leaving {
    ~Leaving() { Tell("left"); }
  } leaving;
  try {
    Tell(std::to_string((co_await sum)->value));
  } catch (const std::exception& failure) {
    Tell(failure.what());
  }
}

TEST_F(Routines, AnAwaitingTaskGetsTheResultOrTheFailure) {
  const struct {
    int frames;
    Ending ending;
    bool stop;
    std::string told;
  } cases[] = {
      {0, Ending::Result, false, "7"},
      {2, Ending::Result, false, "7"},
      {0, Ending::Failure, false, "no sum"},
      {2, Ending::Failure, false, "no sum"},
      {2, Ending::Result, true, "The operation was cancelled"},
  };
  for (const auto& c : cases) {
    const auto request = std::make_shared<Sum>();
    request->Stop();  // the request hasn't started yet, so this must do nothing
    AwaitSum(Start(request, c.frames, c.ending)).Detach();
    if (c.stop) {
      request->Stop();
      EXPECT_EQ(Running(), 0u);
    }
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(TakeLog(), (std::vector<std::string>{c.told, "left"}));
    EXPECT_EQ(Running(), 0u);
  }
  EXPECT_TRUE(failures.empty());
}

TEST_F(Routines, AFailureThatNobodyAwaitsIsLogged) {
  (void)Start(std::make_shared<Sum>(), 1, Ending::Failure);
  Frame();
  EXPECT_EQ(failures, std::vector<std::string>{"request: no sum"});
}

TEST(RoutinesAtTheEnd, WaitingTasksGoWithTheEngine) {
  std::weak_ptr<Sum> left;
  {
    Engine engine;
    CoroutineManager::Instance().Initialize();
    const auto request = std::make_shared<Sum>();
    left = request;
    AwaitSum(Start(request, 0, Ending::Never)).Detach();
    engine.RunFrame(0.1);
  }
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"left"});
  EXPECT_TRUE(left.expired());
}

Task<> WaitTwice() {
  co_await WaitAsync::WaitForEndOfFrame();
  Tell("end of frame " + std::to_string(Time::Frame()));
  co_await WaitAsync::WaitForSeconds(2);
  Tell("seconds");
}

TEST_F(Routines, WaitsFollowTheFrameAndGameTime) {
  struct Starter : Component {
    void OnFrame() override {
      if (Time::Frame() == 1) WaitTwice().Detach();
    }
  };
  Node::Create("starter")->Add<Starter>();
  Time::SetScale(0.5f);
  Frame();
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"end of frame 1"});
  engine.RunFor(3.9, 0.1);
  EXPECT_TRUE(TakeLog().empty());
  engine.RunFor(0.2, 0.1);
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"seconds"});
}

// --- Frame timer ---

struct FrameTimer : World {
  UintyTimer& timer = UintyTimer::Instance();
  // Runs this number of frames. Returns the timer's calls, with their times in seconds: "tick@2.5".
  std::string Times(int frames, double frame) {
    std::string times;
    for (int i = 1; i <= frames; ++i) {
      engine.RunFrame(frame);
      for (const std::string& line : TakeLog()) times += line + "@" + TextOf(i * frame) + " ";
    }
    return times;
  }
};

TEST_F(FrameTimer, FiresAtItsTimes) {
  EXPECT_EQ(timer.SetTimeout(0.5f, Teller("once")), 1001);
  EXPECT_EQ(timer.SetInterval(1, Teller("thrice"), 3, 0.25f), 1002);
  timer.SetInterval(1, Teller("ever"), 0, 5);
  EXPECT_EQ(Times(17, 0.25), "thrice@0.25 once@0.5 ever@1 thrice@1.25 ever@2 thrice@2.25 ever@3 ever@4 ");
  EXPECT_FALSE(timer.GetTimer(1001) || timer.GetTimer(1002));
  EXPECT_TRUE(timer.GetTimer(1003));
}

TEST_F(FrameTimer, FiresOnceAFrameAndCatchesUp) {
  timer.SetInterval(1, Teller("tick"), 0, 1);
  EXPECT_EQ(Times(1, 2.5), "tick@2.5 ");
  // The long frame lasted for two intervals, but a timer is called only once in a frame. So the second call comes now.
  EXPECT_EQ(Times(3, 0.125), "tick@0.125 ");
  EXPECT_EQ(Times(1, 0.125), "tick@0.125 ");
}

TEST_F(FrameTimer, AllowsChangesAndFailuresInItsCalls) {
  int self = 0;
  self = timer.SetInterval(
      1,
      [&] {
        Tell("clears itself");
        timer.ClearTimer(self);
      },
      0, 1);
  timer.SetTimeout(1, Teller("after it"));
  timer.SetTimeout(1, [] { throw std::runtime_error("broken"); });
  timer.SetTimeout(1, [this] { timer.SetTimeout(0, Teller("joined")); });
  EXPECT_EQ(Times(2, 1), "clears itself@1 joined@1 after it@2 ");
  EXPECT_EQ(failures, std::vector<std::string>{"UintyTimer error: broken"});
}

}  // namespace
