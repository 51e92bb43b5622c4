#include "gateway/features/event_days.h"

#include "gateway/features/calendar.h"
#include "gateway/features/goods_lists.h"
#include "gateway/player.h"

namespace EventDays {

namespace {

constexpr std::int64_t kDaysInWeek = 7, kFirstMonday = 4, kWeeks = 6, kFestWeeks = 2, kQuietWeeks = kWeeks - kFestWeeks;
enum Weekday { kMonday, kTuesday, kWednesday, kThursday, kFriday, kSunday = 6 };

using enum CLevel;
constexpr CLevel kOnWeekdays[] = {Legend, NewLevelRush, GroupRank, InfiShop};
constexpr CLevel kAtWeekends[kWeeks] = {Pyramid, Star_Jounery, Star_Stamp, Lottery, Pyramid, Star_Jounery};
// The store's sales, one on each Thursday. Weeks with the marble fest have sales of their own.
constexpr CLevel kOnThursdays[] = {DoubelSell, Clevel_wheel, MultSell, JPBlast, SavePromotion, ThreeSell, RepeatWin};

std::int64_t MondayOf(std::int64_t day) { return day - (day - kFirstMonday) % kDaysInWeek; }
std::int64_t AllWeeks(std::int64_t day) { return (day - kFirstMonday) / kDaysInWeek; }
std::int64_t WeekOf(std::int64_t day) { return AllWeeks(day) % kWeeks; }

}  // namespace

bool AreFor(const Player& player, std::int64_t day) {
  constexpr std::int64_t kFromLevel = 10;
  return player.level >= kFromLevel && Calendar::DayOf(player.createTime * 1000) < day;
}

Event OfDay(std::int64_t day) {
  const std::int64_t monday = MondayOf(day);
  if (day - monday < kFriday) return {kOnWeekdays[day - monday], day, day + 1};
  return {kAtWeekends[WeekOf(day)], monday + kFriday, monday + kDaysInWeek};
}

std::optional<Event> SaleOf(std::int64_t day) {
  if (day - MondayOf(day) != kThursday || WeekOf(day) >= kQuietWeeks) return {};
  const std::int64_t before = AllWeeks(day) / kWeeks * kQuietWeeks + WeekOf(day);
  return Event{kOnThursdays[before % std::ssize(kOnThursdays)], day, day + 1};
}

std::optional<Boost> BoostOf(std::int64_t day) {
  using namespace std::chrono_literals;
  // The events repeat after some weeks. In these weeks, counted from 0, the boost multiplies by five instead of two.
  constexpr std::int64_t kGreatExp = 1, kGreatCoin = 3;
  const std::int64_t week = WeekOf(day);
  switch (day - MondayOf(day)) {
    case kTuesday:
      return week == kGreatExp ? Boost{GoodsLists::kDoubleExp, 1h, GoodsLists::kFivefold}
                               : Boost{GoodsLists::kDoubleExp, 2h};
    case kThursday:
      return week == kGreatCoin ? Boost{GoodsLists::kDoubleCoin, 1h, GoodsLists::kFivefold}
                                : Boost{GoodsLists::kDoubleCoin, 2h};
    default:
      return {};
  }
}

std::optional<Coupon> CouponOf(std::int64_t day) {
  using namespace GoodsLists;
  constexpr EventDays::Coupon kOnWednesdays[kWeeks] = {{kCoupon, 25},    {kPigCoupon, 20}, {kCoupon, 50},
                                                       {kPigCoupon, 30}, {kCoupon, 25},    {kPigCoupon, 20}};
  return day - MondayOf(day) == kWednesday ? std::optional(kOnWednesdays[WeekOf(day)]) : std::nullopt;
}

bool DoublesMissions(std::int64_t day) { return day - MondayOf(day) == kSunday; }

Days FestAt(std::int64_t day) {
  const std::int64_t first = MondayOf(day) + (kQuietWeeks - WeekOf(day)) * kDaysInWeek;
  return {first, first + kFestWeeks * kDaysInWeek};
}

}  // namespace EventDays
