#include "gateway/features/event_days.h"

#include "gateway/features/goods_lists.h"

namespace EventDays {

namespace {

constexpr std::int64_t kWeek = 7, kFirstMonday = 4, kWeeks = 6, kFeastWeeks = 2;
enum Weekday { kMonday, kTuesday, kWednesday, kThursday, kFriday };

using enum CLevel;
constexpr CLevel kOnWeekdays[] = {Legend, NewLevelRush, GroupRank, InfiShop};
constexpr CLevel kAtWeekends[kWeeks] = {Pyramid, Star_Jounery, Star_Stamp, Lottery, Pyramid, Star_Jounery};
// The feast has sales of its own.
constexpr std::optional<CLevel> kOnThursdays[kWeeks] = {DoubelSell, Clevel_wheel, JPBlast, DoubelSell};

std::int64_t MondayOf(std::int64_t day) { return day - (day - kFirstMonday) % kWeek; }
std::int64_t WeekOf(std::int64_t day) { return (day - kFirstMonday) / kWeek % kWeeks; }

}  // namespace

Event OfDay(std::int64_t day) {
  const std::int64_t monday = MondayOf(day);
  if (day - monday < kFriday) return {kOnWeekdays[day - monday], day, day + 1};
  return {kAtWeekends[WeekOf(day)], monday + kFriday, monday + kWeek};
}

std::optional<Event> SaleOf(std::int64_t day) {
  const std::optional<CLevel> sale = kOnThursdays[WeekOf(day)];
  return sale && day - MondayOf(day) == kThursday ? std::optional(Event{*sale, day, day + 1}) : std::nullopt;
}

std::optional<Boost> BoostOf(std::int64_t day) {
  using namespace std::chrono_literals;
  switch (day - MondayOf(day)) {
    case kTuesday:
      return Boost{GoodsLists::kDoubleExp, 2h};
    case kThursday:
      return Boost{GoodsLists::kDoubleCoin, 2h};
    default:
      return {};
  }
}

Days FeastAt(std::int64_t day) {
  const std::int64_t first = MondayOf(day) + (kWeeks - kFeastWeeks - WeekOf(day)) * kWeek;
  return {first, first + kFeastWeeks * kWeek};
}

}  // namespace EventDays
