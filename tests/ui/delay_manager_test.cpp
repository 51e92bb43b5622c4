#include <gtest/gtest.h>

#include "api/constants.h"
#include "engine/frame.h"
#include "ui/delay_manager.h"

namespace {

struct Delays : testing::Test {
  Engine engine;
  std::string story;
  std::function<void()> Tell(std::string word) {
    return [this, word] { story += word; };
  }
  void Run(double seconds) { engine.RunFor(seconds, 0.01); }
  Task<> Steps(std::string name, std::vector<float> waits) {
    for (float wait : waits) {
      co_await DelayManager::WaitTimeAsync(wait);
      story += name;
    }
  }
};

TEST_F(Delays, ShortOnesEndWithinTheCallAndOthersNotBeforeTheirTime) {
  DelayManager::WaitTime(0.005f, Tell("a"));
  DelayManager::WaitTime(-1, Tell("b"));
  Steps("s", {0, 0.01f, -2}).Detach();
  EXPECT_EQ(story, "absss");
  story.clear();
  DelayManager::WaitNextFrame(Tell("n"));
  DelayManager::WaitTime(0.1f, Tell("c"));
  EXPECT_EQ(story, "");
  Run(0.01);
  EXPECT_EQ(story, "n");
  Run(0.08);
  EXPECT_EQ(story, "n");
  Run(0.03);
  EXPECT_EQ(story, "nc");
}

TEST_F(Delays, CountRealTimeWhileATableGameHoldsTheClock) {
  Define::C_Common::IsEnterSocial = true;
  DelayManager::WaitTime(0.5f, Tell("real"));
  Define::C_Common::IsEnterSocial = false;
  DelayManager::WaitTime(0.5f, Tell("game"));
  Time::SetScale(0);
  Run(1);
  EXPECT_EQ(story, "real");
  Time::SetScale(1);
  Run(0.6);
  EXPECT_EQ(story, "realgame");
}

TEST_F(Delays, CancellingAllFromOneOfThemDropsTheOthersForGood) {
  auto cancelled = DelayManager::WaitTime(0.1f, Tell("x"));
  DelayManager::CancelWait(cancelled);
  DelayManager::CancelWait({});
  Steps("dropped", {0.3f}).Detach();
  DelayManager::WaitTime(0.4f, Tell("dropped"));
  DelayManager::WaitTime(0.2f, [this] {
    DelayManager::CancelWaitAsync();
    DelayManager::WaitTime(0.1f, Tell("later"));
  });
  Run(2);
  EXPECT_EQ(story, "later");
  EXPECT_EQ(DelayManager::Pending(), 0u);
}

TEST_F(Delays, AFailingCallbackEndsAlone) {
  DelayManager::WaitTime(0.1f, [] { throw std::runtime_error("expected by the test"); });
  DelayManager::WaitTime(0.1f, Tell("on"));
  Run(0.2);
  EXPECT_EQ(story, "on");
}

}  // namespace
