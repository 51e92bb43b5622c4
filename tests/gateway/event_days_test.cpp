// Events of single days, as seen by a player who logs in every day for twelve weeks.

#include "features_fixture.h"

#include "api/activities.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/payloads.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;

namespace {

constexpr int kDays = 84;
using enum CLevel;
constexpr CLevel kSales[] = {DoubelSell,    JPBlast,   Clevel_wheel,        ThreeSell,           MultSell,
                             SavePromotion, RepeatWin, HalloweenPromotePig, HalloweenPromoteShop};

struct EventDays : FeaturesTest, testing::WithParamInterface<int> {
  EventDays() {
    Reconnect();
    ServerPlayer().level = GetParam();
    now = now / kDaySeconds * kDaySeconds + 12 * kHourSeconds;
  }
  void Come() {
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    Say(SIGN_AWARD, Req_ReceiveSignAward{.type = 1});  // the sign-in's reward includes a key for the chests
    Say(GET_TODAY_ADVERTISEMENT, Req_GetAdvertisement());
  }
  std::int64_t FirstBanner() const {
    const auto& banners = shown->ad;
    const auto first = std::ranges::min_element(banners, {}, [](const auto& banner) { return *banner->order; });
    return first == banners.end() || (*first)->order > 0 ? 0 : std::int64_t(*(*first)->adID);
  }
  // The end of each event, in Unix seconds. Leaves out the level rush, which always runs.
  std::map<int, std::int64_t> Ends() const {
    std::map<int, std::int64_t> ends;
    for (const auto& event : told->info->userActiveData)
      if (event->type != int(NewLevelRush)) ends[*event->type] = *event->endTime;
    return ends;
  }

  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  const LastSaid<Rsp_GetTreasureUserInfo> chests{GET_TREASURE_USER_INFO};
  const LastSaid<Rsp_GetAdvertisement> shown{GET_TODAY_ADVERTISEMENT};
};
INSTANTIATE_TEST_SUITE_P(OfLevel, EventDays, testing::Values(10, 30, 80));

TEST_P(EventDays, EachWeekendHasAnotherBannerThanTheLastOne) {
  std::vector<std::int64_t> fridays;
  for (int day = 0; day < kDays; ++day, now += kDaySeconds) {
    SCOPED_TRACE(day);
    Come();
    const std::int64_t first = FirstBanner();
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
  for (int day = 0; day < kDays; ++day, now += kDaySeconds) {
    SCOPED_TRACE(day);
    Come();
    const auto ends = Ends();
    const auto counters = std::ranges::count_if(
        ends, [](const auto& event) { return std::ranges::count(kSales, CLevel(event.first)) == 0; });
    EXPECT_LE(counters + (told->cfg->holidayCfg ? 1 : 0), kMost);
    for (const auto& [event, end] : before)
      if (end > now) EXPECT_EQ(ends.contains(event) ? ends.at(event) : 0, end) << event;
    before = ends;
  }
}

// At midnight, the player travels west, where eight hours of the day are repeated. The day's events must not run again.
TEST_P(EventDays, EventsThatHaveEndedDoNotRunAgainAfterATimeZoneChange) {
  now = now / kDaySeconds * kDaySeconds;
  for (int day = 0; day < kDays; ++day, now += kDaySeconds) {
    now -= kHourSeconds;
    Come();
    const auto before = Ends();
    now += 3660;
    setenv("TZ", "PST8", 1);
    tzset();
    Come();
    for (const auto& [event, end] : Ends())
      if (!before.contains(event) || before.at(event) != end)
        EXPECT_GT(end - now, kDaySeconds / 2) << event << " on " << day;
    unsetenv("TZ");
    tzset();
    now -= 60;
  }
}

// All sales, coupons and boosts must come within these days, although the test requests none of them.
TEST_P(EventDays, AllSalesCouponsAndBoostsHaveTheirTurn) {
  std::set<int> sales;
  std::set<std::string> props;  // IDs of coupons and boosts; x5 boosts are written as "ID fivefold"
  for (int day = 0; day < kDays; ++day, now += kDaySeconds) {
    Come();
    for (const auto& [event, end] : Ends()) sales.insert(event);
    for (const auto& entry : told->info->userPropInfo)
      if (const auto prop = ReadProp(*entry).as<ExpireProp>())
        props.insert(std::to_string(*prop->propID) + (prop->propID <= 3 && prop->subPropID == 5 ? " fivefold" : ""));
  }
  EXPECT_THAT(sales, testing::IsSupersetOf({2, 3, 4, 8, 10, 17, 20}));
  const std::string kExp = "2", kCoin = "3", kCoupon = "6", kPigCoupon = "7", kLobby = "43001";
  EXPECT_THAT(props, testing::IsSupersetOf(
                         {kExp, kExp + " fivefold", kCoin, kCoin + " fivefold", kCoupon, kPigCoupon, kLobby}));
}

// On one day of the week, daily missions pay twice as much. The list of missions must show the doubled prize.
TEST_P(EventDays, ADailyMissionPaysTwiceAsMuchOnOneDayOfTheWeek) {
  const LastSaid<Rsp_GetMissionInfo> missions(GET_MISSION_INFO);
  std::map<std::int64_t, int> days;  // on how many days the first mission has paid each number of coins
  std::int64_t doubled = 0;
  for (int day = 0; day < 7; ++day, now += kDaySeconds) {
    ServerPlayer().level = GetParam();
    Come();
    Wish("missions 1");
    const std::int64_t before = ServerPlayer().coins;
    Say(COLLECT_MISSION_AWARD, Req_CollectMissionAward{.type = 1, .order = 0});
    const std::int64_t paid = ServerPlayer().coins - before;
    EXPECT_EQ(paid, *missions->dMission->missionList.front()->propList.front()->num);
    if (missions->dMission->doulbeSt == 1) doubled = paid;
    ++days[paid];
  }
  ASSERT_EQ(days.size(), 2U);
  EXPECT_EQ(days.begin()->second, 6);
  EXPECT_EQ(doubled, 2 * days.begin()->first);
}

TEST_P(EventDays, TheLobbyChangesInWinterAndSpring) {
  constexpr int kGift = 1, kWinter = 2, kSpring = 3;
  const struct {
    std::int64_t day;
    std::vector<int> looks;
  } cases[] = {{20'812 - 14, {}},               // December 11
               {20'812, {kGift, kWinter}},      // December 25
               {20'812 + 7, {kGift, kWinter}},  // January 1
               {20'812 + 30, {}},
               {20'812 + 42, {kSpring}}};
  for (const auto& [day, looks] : cases) {
    now = day * kDaySeconds + 12 * kHourSeconds;
    Come();
    std::vector<int> dressed;
    for (const auto& festival : told->cfg->specialActive) dressed.push_back(*festival->activeType);
    EXPECT_EQ(dressed, looks) << "day " << day;
  }
}

TEST_P(EventDays, HolidaysRunToTheirEndWithWeeksBetweenThem) {
  constexpr std::int64_t kPause = 21 * kDaySeconds * 1000;
  std::int64_t start = 0, end = 0, holidays = 0;
  for (int day = 0; day < kDays; ++day, now += kDaySeconds) {
    Come();
    const auto& holiday = told->cfg->holidayCfg;
    EXPECT_TRUE(holiday || now * 1000 >= end) << "day " << day;
    if (!holiday || holiday->startTime == start) continue;
    if (++holidays > 1) EXPECT_GE(holiday->startTime - end, kPause);
    start = *holiday->startTime, end = *holiday->endTime;
  }
  EXPECT_GE(holidays, 2);
}

// Days start at midnight in the player's time zone, and the chests of the week are open for all of its last day.
TEST_P(EventDays, DaysFollowThePlayersTimeZone) {
  constexpr int kSaturday = 5, kLegend = 3016;
  struct Zone {
    const char* name;
    double behind;  // hours behind UTC
  };
  std::int64_t monday = 1'768'176'000;  // 2026-01-12 at midnight in UTC; later a week is added for each time zone
  for (const auto& [name, behind] : {Zone{"PST8", 8}, {"UTC0", 0}, {"IST-5:30", -5.5}, {"NZDT-13", -13}}) {
    setenv("TZ", name, 1);
    tzset();
    const auto comeAt = [&](int day, int hour) {
      now = monday + day * kDaySeconds + std::int64_t((hour + behind) * kHourSeconds);
      Come();
      Say(GET_TREASURE_USER_INFO, Req_GetTreasureUserInfo());
    };
    comeAt(0, 20);
    EXPECT_EQ(told->cfg->timeZone % kHourMillis, 0) << "the game only counts whole hours";
    EXPECT_EQ(FirstBanner(), kLegend) << "Monday evening in " << name;
    comeAt(1, 1);
    EXPECT_NE(FirstBanner(), kLegend) << "Tuesday morning in " << name;
    comeAt(kSaturday - 1, 22);
    EXPECT_FALSE(*chests->isoping) << "Friday evening in " << name;
    for (const int hour : {1, 22}) {
      comeAt(kSaturday, hour);
      EXPECT_TRUE(*chests->isoping) << "Saturday at " << hour << " in " << name;
    }
    monday += 7 * kDaySeconds;
  }
  unsetenv("TZ");
  tzset();
}

}  // namespace
