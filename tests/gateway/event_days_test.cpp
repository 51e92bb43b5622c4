// What one day has that others don't, as a player hears of it who comes each day for a quarter of a year.

#include "features_fixture.h"

#include "gateway/features/calendar.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;

namespace {

constexpr std::int64_t kDay = 86'400;
constexpr int kDays = 84, kLevelRush = 9, kWithoutCounters[] = {2, 3, 4, 21, 22};  // sales

struct EventDays : FeaturesTest, testing::WithParamInterface<int> {
  EventDays() {
    Reconnect();
    Books().level = GetParam();
    now = now / kDay * kDay + 12 * 3600;
  }
  void Come() {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    Say(SIGN_AWARD, Req_ReceiveSignAward{.type = 1});  // which brings a key for the chests
    Say(GET_TODAY_ADVERTISEMENT, Req_GetAdvertisement());
  }
  std::int64_t FirstBanner() const {
    const auto& banners = shown->ad;
    const auto first = std::ranges::min_element(banners, {}, [](const auto& banner) { return *banner->order; });
    return first == banners.end() || (*first)->order > 0 ? 0 : std::int64_t(*(*first)->adID);
  }
  // Unix seconds; without the rush, which is there all the time.
  std::map<int, std::int64_t> Ends() const {
    std::map<int, std::int64_t> ends;
    for (const auto& event : told->info->userActiveData)
      if (event->type != kLevelRush) ends[*event->type] = *event->endTime;
    return ends;
  }

  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  const LastSaid<Rsp_GetTreasureUserInfo> chests{GET_TREASURE_USER_INFO};
  const LastSaid<Rsp_GetAdvertisement> shown{GET_TODAY_ADVERTISEMENT};
};
INSTANTIATE_TEST_SUITE_P(OfLevel, EventDays, testing::Values(12, 30, 80));

TEST_P(EventDays, EachHasItsOwnAndOthersTheNextWeekend) {
  std::int64_t before = 0;
  std::vector<std::int64_t> fridays;
  for (int day = 0; day < kDays; ++day, now += kDay) {
    SCOPED_TRACE(day);
    Come();
    const std::int64_t first = FirstBanner();
    EXPECT_NE(first, 0) << "nothing is new";
    EXPECT_NE(first, std::exchange(before, first)) << "as yesterday";
    constexpr int kFriday = 1;
    if (Calendar::DayOf(now * 1000) % 7 != kFriday) continue;
    if (!fridays.empty()) EXPECT_NE(first, fridays.back());
    fridays.push_back(first);
  }
  EXPECT_GE(std::set(fridays.begin(), fridays.end()).size(), 4U);
}

TEST_P(EventDays, FewEventsRunAtATimeAndNoneEndsBeforeItsHour) {
  constexpr int kMost = 2;
  std::map<int, std::int64_t> before;
  for (int day = 0; day < kDays; ++day, now += kDay) {
    SCOPED_TRACE(day);
    Come();
    const auto ends = Ends();
    const auto counters = std::ranges::count_if(
        ends, [](const auto& event) { return std::ranges::count(kWithoutCounters, event.first) == 0; });
    EXPECT_LE(counters + (told->cfg->holidayCfg ? 1 : 0), kMost);
    for (const auto& [event, end] : before)
      if (end > now) EXPECT_EQ(ends.contains(event) ? ends.at(event) : 0, end) << event;
    before = ends;
  }
}

TEST_P(EventDays, HolidaysRunToTheirEndWithWeeksBetweenThem) {
  constexpr std::int64_t kPause = 21 * kDay * 1000;
  std::int64_t start = 0, end = 0, holidays = 0;
  for (int day = 0; day < kDays; ++day, now += kDay) {
    Come();
    const auto& holiday = told->cfg->holidayCfg;
    EXPECT_TRUE(holiday || now * 1000 >= end) << "day " << day;
    if (!holiday || holiday->startTime == start) continue;
    if (++holidays > 1) EXPECT_GE(holiday->startTime - end, kPause);
    start = *holiday->startTime, end = *holiday->endTime;
  }
  EXPECT_GE(holidays, 2);
}

// Each day is his from midnight to midnight, wherever he lives, and the chests of the week open for all of its last
// one.
TEST_P(EventDays, ADayIsTheOneThatHisClockShows) {
  constexpr int kSaturday = 5, kLegend = 3016, kRush = 3009;
  struct Zone {
    const char* name;
    double behind;  // hours
  };
  std::int64_t monday = 1'768'176'000;  // 2026-01-12 at midnight in UTC; a week for each
  for (const auto& [name, behind] : {Zone{"PST8", 8}, {"UTC0", 0}, {"IST-5:30", -5.5}, {"NZDT-13", -13}}) {
    setenv("TZ", name, 1);
    tzset();
    const auto comeAt = [&](int day, int hour) {
      now = monday + day * kDay + std::int64_t((hour + behind) * 3600);
      Come();
      Say(GET_TREASURE_USER_INFO, Req_GetTreasureUserInfo());
    };
    comeAt(0, 20);
    EXPECT_EQ(FirstBanner(), kLegend) << "Monday evening in " << name;
    comeAt(1, 1);
    EXPECT_EQ(FirstBanner(), kRush) << "Tuesday morning in " << name;
    comeAt(kSaturday - 1, 22);
    EXPECT_FALSE(*chests->isoping) << "Friday evening in " << name;
    for (const int hour : {1, 22}) {
      comeAt(kSaturday, hour);
      EXPECT_TRUE(*chests->isoping) << "Saturday at " << hour << " in " << name;
    }
    monday += 7 * kDay;
  }
  unsetenv("TZ");
  tzset();
}

}  // namespace
