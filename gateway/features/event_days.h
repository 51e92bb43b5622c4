#pragma once
// The calendar of events: a small event each day from Monday to Thursday, and a large one from Friday to Sunday.

#include <chrono>
#include <cstdint>
#include <optional>

#include "api/activities.h"

struct Player;

namespace EventDays {

// True for players from level 10 on, but not on their first day.
bool AreFor(const Player& player, std::int64_t day);

struct Event {
  CLevel activity;
  std::int64_t first, end;  // days since 1970 in the server's time zone; `end` is the day after the last one
};
Event OfDay(std::int64_t day);                  // returns the event that runs on this day
std::optional<Event> SaleOf(std::int64_t day);  // returns the store's sale on this day, if there is one

// A boost that players get if they log in on a certain day.
struct Boost {
  std::int32_t prop;
  std::chrono::hours lasts;
  std::int32_t kind = 0;  // 0: doubles XP or coins; GoodsLists::kFivefold: multiplies them by five
};
std::optional<Boost> BoostOf(std::int64_t day);
struct Coupon {
  std::int32_t prop, percent;
};
std::optional<Coupon> CouponOf(std::int64_t day);

bool DoublesMissions(std::int64_t day);  // true if daily missions pay twice the coins

struct Days {
  std::int64_t first, end;
};
Days FestAt(std::int64_t day);  // returns the marble fest that runs on this day; if none runs, the next one

}  // namespace EventDays
