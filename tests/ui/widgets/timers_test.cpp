#include <gtest/gtest.h>

#include "../panel_fixture.h"
#include "api/constants.h"
#include "ui/widgets/runtime_checker.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/timer.h"
#include "ui/widgets/timestamp_converter.h"

namespace {

using namespace std::chrono_literals;

struct Bell : Component {
  std::vector<double> rung;  // all times at which Ring was called
  Timer::Params last;
  void Ring(const Timer::Params& param) { rung.push_back(Time::Now()), last = param; }
  void Silent() {}
  void RingAndStop() {
    rung.push_back(Time::Now());
    Timer::Unschedule({*this, &Bell::RingAndStop});
  }
};

struct Timers : PanelFixture {
  Ref<Bell> bell = Node::Create("bell")->Add<Bell>();
  ~Timers() override { Define::C_Common::IsEnterSocial = false; }
  static std::size_t Alive() {
    return std::size_t(std::ranges::count(::Scene::Active()->Roots(), std::string("Timer"),
                                          [](const Node* node) { return node->name; }));
  }
};

TEST_F(Timers, CallTheGivenNumberOfTimes) {
  struct Case {
    int count;
    bool loop;
    float delay;
    std::vector<double> calls;  // expected times of the calls, in seconds; the test lasts about 3 seconds
    std::size_t left;
  };
  for (const Case& want : {Case{3, false, 0.5f, {0.5, 1, 1.5}, 0},
                           {2, true, 1, {1, 2, 3}, 1},
                           {0, false, 2, {2}, 0},
                           {-1, false, 1, {1, 2, 3}, 1}}) {
    bell->rung.clear();
    Timer::Schedule({*bell, &Bell::Ring}, want.count, want.loop, want.delay, false, {5, std::string("x")});
    const double start = Time::Now();
    Run(3.05);  // a little more than 3 seconds, because the durations of the frames don't add up exactly
    ASSERT_EQ(bell->rung.size(), want.calls.size()) << want.count << want.loop;
    for (std::size_t i = 0; i < want.calls.size(); ++i) EXPECT_NEAR(bell->rung[i] - start, want.calls[i], 0.031);
    EXPECT_EQ(std::any_cast<int>(bell->last.at(0)), 5);
    EXPECT_EQ(Alive(), want.left);
    Timer::UnscheduleAll();
    EXPECT_EQ(Alive(), 0u);
  }
}

TEST_F(Timers, MakeUpForALongFrameOneCallAFrame) {
  Timer::Schedule({*bell, &Bell::Ring}, 0, true, 1);
  std::vector<std::size_t> calls;
  for (const double frame : {3.5, 0.01, 0.01, 0.01}) {
    engine.RunFrame(frame);
    calls.push_back(bell->rung.size());
  }
  EXPECT_EQ(calls, (std::vector<std::size_t>{1, 2, 3, 3}));
}

TEST_F(Timers, KeepTheClockThatTheyBeganWith) {
  Timer::Schedule({*bell, &Bell::Silent}, 1, false, 1)->Tag = "game";
  Define::C_Common::IsEnterSocial = true;
  Timer::Schedule({*bell, &Bell::Ring}, 1, false, 1);
  const auto busy = RuntimeChecker::CreateInstance();
  busy->SetRunningTime(1);
  Define::C_Common::IsEnterSocial = false;
  Time::SetScale(0);
  Run(0.9);
  EXPECT_TRUE(busy->IsRunning());
  Run(0.2);
  EXPECT_FALSE(busy->IsRunning());
  EXPECT_EQ(bell->rung.size(), 1u);
  EXPECT_EQ(Alive(), 1u) << "the one that stands still with the game";
  Time::SetScale(1);
  Run(1.1);
  EXPECT_EQ(Alive(), 0u);
}

TEST_F(Timers, AreFoundByTheirCallbackOrTag) {
  Timer::Schedule({*bell, &Bell::Ring}, 0, true, 1);
  Timer::Schedule({*bell, &Bell::Silent}, 0, true, 1)->Tag = "a";
  Timer::Schedule({*bell, [] {}}, 0, true, 1)->Tag = "b";
  Timer::Unschedule({*bell, &Bell::Ring});
  EXPECT_EQ(Alive(), 2u);
  Timer::Unschedule({*bell, [] {}});
  EXPECT_EQ(Alive(), 2u) << "another function";
  Timer::UnscheduleWithTag("b");
  EXPECT_EQ(Alive(), 1u);
  Run(2);
  EXPECT_TRUE(bell->rung.empty());
}

TEST_F(Timers, EndInTheirOwnCallWithTheirTargetAndWithTheScene) {
  Timer::Schedule({*bell, &Bell::RingAndStop}, 5, false, 0.1f);
  Run(1);
  EXPECT_EQ(bell->rung.size(), 1u);

  int calls = 0;
  const auto count = [&calls] { ++calls; };
  Timer::Schedule({*bell, count}, 0, true, 0.1f);
  bell->node->Destroy();
  Run(1);
  EXPECT_EQ(calls, 0);
  EXPECT_EQ(Alive(), 0u);

  Timer::Schedule({*UIKit::Root().node, count}, 0, true, 0.1f);
  Timer::Schedule({*UIKit::Root().node, count}, 0, true, 0.1f, true);
  ::Scene* const old = ::Scene::Active();
  ::Scene::SetActive(::Scene::Create("next"));
  old->Destroy();
  Run(0.15);
  EXPECT_EQ(calls, 1) << "of the global one";
  Timer::UnscheduleAll();
}

TEST_F(Timers, LoseNoTimeAndGainNoneWhilePaused) {
  Timer::Schedule({*bell, &Bell::Ring}, 1, false, 1);
  Run(0.6);
  Timer::PauseAll();
  Run(5);
  Timer::ResumeAll();
  Run(0.3);
  EXPECT_TRUE(bell->rung.empty());
  Run(0.2);
  EXPECT_EQ(bell->rung.size(), 1u);
}

// --- Countdowns ---

struct Countdowns : PanelFixture {
  static constexpr std::int64_t kNow = 1'700'000'000;
  Ref<TimeLeftUpdate> left = Node::Create("label")->Add<TimeLeftUpdate>();
  int ended = 0;
  Countdowns() { Time::SetWallMillis(kNow * 1000); }
  void Count(std::int64_t end) {
    left->InitData(
        end, [this](const std::string& text, std::chrono::seconds) { story += text + " "; }, [this] { ++ended; });
  }
};

TEST_F(Countdowns, ShowZeroForAMomentAndEndOnce) {
  Count((kNow + 2) * 1000);  // two seconds from now; Count takes milliseconds
  EXPECT_EQ(TakeLog(), "00:00:02 ");
  Run(3.5);
  EXPECT_EQ(TakeLog(), "00:00:01 00:00:00 00:00:00 ");
  EXPECT_EQ(ended, 0);
  Run(5);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(Countdowns, ThatAreAlreadyOverEndThePreviousOne) {
  Count(kNow + 1);
  TakeLog();
  Count(kNow);
  Run(0.1);
  EXPECT_EQ(ended, 1);
  Run(10);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(Countdowns, StandStillWhileTheirLabelIsHidden) {
  Count(kNow + 100);
  left->Show(false);
  TakeLog();
  Run(10);
  EXPECT_EQ(TakeLog(), "");
  left->Show(true);
  Run(0.1);
  EXPECT_EQ(TakeLog(), "00:01:30 ") << "the server's time has gone on";
  Run(1);
  EXPECT_EQ(TakeLog(), "00:01:29 ");
}

TEST_F(Countdowns, CanBeginAgainOrStopFromTheirOwnCallbacks) {
  left->InitData(kNow + 1, [](const std::string&, std::chrono::seconds) {}, [this] { Count(kNow + 30); });
  Run(4);
  EXPECT_TRUE(TakeLog().starts_with("00:00:2"));
  left->InitData(kNow + 100,
                 [this](const std::string& text, std::chrono::seconds) {
                   story += text;
                   left->Cancel();
                 },
                 {});
  Run(5);
  EXPECT_EQ(TakeLog(), "00:01:36");
}

TEST(Dates, HaveTheirOrdinal) {
  struct Case {
    std::int64_t time;
    std::string_view text;
  };
  for (const Case& want : {Case{1'704'067'200, "Jan.01st, 2024"},
                           {1'712'145'600, "Apr.03rd, 2024"},
                           {1'699'999'920, "Nov.14th, 2023"},
                           {1'708'559'999, "Feb.21st, 2024"},
                           {-1, "Dec.31st, 1969"}})
    EXPECT_EQ(TimestampConverter::ConvertTimestamp(want.time), want.text);
  for (const int day : {11, 12, 13, 24}) EXPECT_EQ(TimestampConverter::GetDaySuffix(day), "th") << day;
  EXPECT_EQ(TimestampConverter::GetDaySuffix(22), "nd");
}

}  // namespace
