#pragma once
// What each of the server's days has of its own. Monday to Thursday bring something that lasts a day; on Friday a large
// event begins, and Sunday is its last day. It is another one each week, and after six weeks they begin anew. In the
// last two of them the marble fest runs as well.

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
  std::int64_t first, end;  // days since 1970, where the server is; `end` is the one after its last
};
Event OfDay(std::int64_t day);                  // the day's own
std::optional<Event> SaleOf(std::int64_t day);  // what the store has beside it

// What he is given when he first comes on that day.
struct Boost {
  std::int32_t prop;
  std::chrono::hours lasts;
  std::int32_t kind = 0;  // GoodsLists::kFivefold
};
std::optional<Boost> BoostOf(std::int64_t day);
struct Coupon {
  std::int32_t prop, percent;
};
std::optional<Coupon> CouponOf(std::int64_t day);

bool DoublesMissions(std::int64_t day);  // those of the day bring twice the coins

struct Days {
  std::int64_t first, end;
};
Days FestAt(std::int64_t day);  // that runs, or the next one

}  // namespace EventDays
