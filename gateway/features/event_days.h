#pragma once
// The calendar of events. Monday to Thursday each have an event for one day. On Friday a large event begins, which
// lasts until Sunday; it is another one each week, and they repeat after six weeks. In the last two of these weeks, the
// marble fest runs as well.

#include <chrono>
#include <cstdint>
#include <optional>

#include "api/activities.h"

struct Player;

namespace EventDays {

// From level 10 on, and not on the player's first day: until then there is enough that is new.
bool AreFor(const Player& player, std::int64_t day);

struct Event {
  CLevel activity;
  std::int64_t first, end;  // days since 1970, in the server's time zone; `end` is the day after the last one
};
Event OfDay(std::int64_t day);                  // the event of that day
std::optional<Event> SaleOf(std::int64_t day);  // the store's sale on that day

// A gift for players who log in on that day.
struct Boost {
  std::int32_t prop;
  std::chrono::hours lasts;
  std::int32_t kind = 0;  // 0: double; GoodsLists::kFivefold: five times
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
Days FestAt(std::int64_t day);  // the marble fest that runs on that day, or else the next one

}  // namespace EventDays
