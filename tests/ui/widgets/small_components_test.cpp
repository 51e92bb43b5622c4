#include "../panel_fixture.h"
#include "engine/driver.h"
#include "engine/ui/screen.h"
#include "ui/widgets/dynamic_adjuster.h"
#include "ui/widgets/time_txt_countdown.h"
#include "ui/widgets/touch_control.h"
#include "ui/widgets/video_helper.h"

namespace {

using namespace std::chrono;

// Tests countdowns to the end of a day. The days are those of a clock that is eight hours ahead of UTC.
struct DayCountdown : PanelFixture {
  static constexpr local_seconds kFriday = local_days(2024y / 3 / 1) + 10h;
  TimeTxtCountdown& countdown = *AddText(AddCanvas("screen"), "label", {300, 50}, "")->node->Add<TimeTxtCountdown>();
  int calls = 0, resets = 0;

  DayCountdown() {
    SetNow(kFriday);
    countdown.callback = [this] { ++calls; };
    countdown.resetFunc = [this] { ++resets; };
  }
  static std::int64_t Unix(local_seconds time) { return (time - 8h).time_since_epoch().count(); }
  static void SetNow(local_seconds time) { Time::SetWallMillis(Unix(time) * 1000); }
  std::string Shown() const { return countdown.node->Get<::Text>()->GetText(); }
};

TEST_F(DayCountdown, ShowsDaysAndOnTheLastOneAClock) {
  struct Case {
    std::string_view what;
    std::function<void(TimeTxtCountdown&)> set;
    std::string_view shown;
  };
  const auto in = [](seconds left) { return [left](TimeTxtCountdown& c) { c.countdownTime = Unix(kFriday + left); }; };
  const auto day = [](int theDay) {
    return [theDay](TimeTxtCountdown& c) { c.type = CountDownType::Day, c.theDay = theDay; };
  };
  const auto date = [](year_month_day date) {
    return [date](TimeTxtCountdown& c) { c.type = CountDownType::DateTime, c.dateTime = local_days(date); };
  };
  for (const Case& want : {Case{"some days", in(days(3) + 5h), "3 Days Left"},
                           {"not yet the last one", in(days(2)), "2 Days Left"},
                           {"the last but one", in(29h), "1 Day Left"},
                           {"already over", in(-3s), "00:00:03"},
                           {"a weekday gone by", day(3), "14:00:00"},
                           {"the coming Sunday", day(7), "2 Days Left"},
                           {"a date", date(2024y / 3 / 4), "3 Days Left"},
                           {"tomorrow", date(2024y / 3 / 2), "14:00:00"}}) {
    countdown.type = CountDownType::LongTime, countdown.countdownTime = -1;
    want.set(countdown);
    countdown.UpdateDay();
    EXPECT_EQ(Shown(), want.shown) << want.what;
  }
}

TEST_F(DayCountdown, EndsOnceAtItsTargetAndNotADayBefore) {
  countdown.countdownTime = Unix(kFriday + 24h + 3s);
  countdown.UpdateDay();
  countdown.UpdateDay();
  Run(10);
  EXPECT_EQ(calls, 0);
  SetNow(kFriday + 24h + 1s);
  Run(5);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(resets, 1);
}

TEST_F(DayCountdown, WithoutATargetEndsWithTheDay) {
  countdown.type = CountDownType::Day, countdown.theDay = 5;
  SetNow(floor<days>(kFriday) + 24h - 2s);
  countdown.UpdateDay();
  EXPECT_EQ(Shown(), "00:00:02");
  Run(4.5);
  EXPECT_EQ(calls, 1);
}

TEST_F(DayCountdown, GoesOnWhenItsPageIsSeenAgain) {
  countdown.countdownTime = Unix(kFriday) + 60;
  countdown.node->SetActive(false);
  countdown.UpdateDay();
  for (const char* const left : {"00:00:50", "00:00:40"}) {
    countdown.node->SetActive(false);
    Run(9.5);
    countdown.node->SetActive(true);
    Run(0.5);
    EXPECT_EQ(Shown(), left);
  }
}

TEST_F(DayCountdown, MayBeStartedAgainByItsCallback) {
  countdown.countdownTime = Unix(kFriday) - 1;
  countdown.callback = [this] {
    if (++calls < 10) countdown.UpdateDay();
  };
  countdown.UpdateDay();
  EXPECT_EQ(calls, 0);  // the calls must not come before the next frame
  Run(0.5);
  EXPECT_EQ(calls, 10);
}

struct SmallComponents : PanelFixture {
  Node* canvas = AddCanvas("screen");
};

TEST_F(SmallComponents, ABadgeKeepsItsPlaceOnItsPicture) {
  Image* const picture = AddImage(canvas, "picture", {200, 100});
  auto* const badge = AddImage(canvas, "badge", {20, 20})->node->Add<DynamicAdjuster>();
  badge->targetImage = picture->node;
  badge->positionRatio = {0.5f, -0.25f}, badge->ratio = 2;
  badge->CalcRatio();
  EXPECT_EQ(badge->node->anchoredPosition, (Vec2{100, -25}));
  EXPECT_EQ(badge->node->scale, (Vec3{2, 2, 2}));
}

TEST_F(SmallComponents, ATouchAreaAlsoGetsTheTouchesOfItsButtons) {
  auto* const area = AddImage(canvas, "area", {400, 400})->node->Add<TouchControl>();
  const auto tell = [this, area](const char* what) {
    return [this, area, what](Vec2 at) {
      story += what + std::to_string(int(std::round(at.x))) + (area->isDrag ? "d " : " ");
    };
  };
  area->DownCallback = tell("down"), area->DragCallback = tell("drag"), area->UpCallback = tell("up");
  const Vec2 middle = ScreenSize() / 2;
  Input::FeedDown(middle);
  Input::FeedMove(middle + Vec2{50, 0});
  Input::FeedUp(middle + Vec2{50, 0});
  Run(0.02);
  EXPECT_EQ(TakeLog(), "down0 drag50 up50d ");
  EXPECT_FALSE(area->isDrag);
  int clicks = 0;
  Node* const row = AddImage(area->node, "row", {100, 50})->node;
  row->Add<ScrollRectButton>()->Click([&] { ++clicks; });
  Driver().Tap("row");
  EXPECT_EQ(TakeLog(), "down0 ");
  EXPECT_EQ(clicks, 1);
}

TEST_F(SmallComponents, AVideoPlaysWhenItIsReadyAndCallsEachCallerOnce) {
  auto* const video = canvas->Add<VideoHelper>();
  canvas->GetOrAdd<VideoPlayer>()->playOnWake = false;
  const auto ready = [this] { story += "ready "; };
  video->Prepare(ready);
  video->Prepare(ready);
  Run(0.15);
  EXPECT_EQ(TakeLog(), "");
  Run(0.1);
  EXPECT_EQ(TakeLog(), "ready ready ");
  EXPECT_TRUE(canvas->Get<VideoPlayer>()->Playing());
  video->Prepare(ready);
  Run(0.3);
  EXPECT_EQ(TakeLog(), "ready ") << "it is prepared already";
}

}  // namespace
