// Starts the events of each day (event_days.h), with their sales, boosts and coupons.

#include "gateway/features/activities.h"
#include "gateway/features/calendar.h"
#include "gateway/features/event_days.h"
#include "gateway/features/shop/coupons.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"

using namespace PlatEvent;

namespace {

class DayEvents : public ActivityPart {
 public:
  explicit DayEvents(const FeatureHost& host) : ActivityPart(host) {
    // Begins the day's events at the login, or at midnight if the player is online.
    for (const std::int32_t command : {GET_PLAT_INFO, REFRESH_ACTIVE_CFG_DATA})
      Before(command, [this](Player& player) {
        const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
        if (Calendar::hasHolidays && EventDays::AreFor(player, today)) BeginDay(player, today);
      });
  }

 private:
  void BeginDay(Player& player, std::int64_t today) {
    Begin(player, EventDays::OfDay(today));
    if (const auto sale = EventDays::SaleOf(today)) Begin(player, *sale);
    if (const auto boost = EventDays::BoostOf(today); boost && IsFirst(player, "boosted on", today))
      Give(player, *boost);
    if (const auto coupon = EventDays::CouponOf(today); coupon && IsFirst(player, "coupon on", today))
      GiveCoupon(host_, player, coupon->prop, coupon->percent);
  }
  // Starts an event, unless it is running or has already ended today. Level rushes begin elsewhere (levels.cpp).
  void Begin(const Player& player, const EventDays::Event& event) {
    const std::int64_t end = Calendar::Begin(event.end);
    if (event.activity != CLevel::NewLevelRush && !activities_.Runs(player, event.activity) &&
        Calendar::HasFollowed(end, activities_.LastEnd(player, event.activity) * 1000))
      activities_.Begin(player, event.activity, end / 1000);
  }
  // Returns true only once a day for each gift. `note`: the gift's name.
  bool IsFirst(const Player& player, const char* note, std::int64_t today) {
    if (host_.players.Number(player.userID, note) >= today) return false;
    host_.players.SaveValue(player.userID, note, std::to_string(today));
    return true;
  }
  void Give(Player& player, const EventDays::Boost& boost) {
    RewardInfo reward;
    reward.propInfo.push_back(PropExpireInfo{.propID = boost.prop,
                                             .subPropID = boost.kind,
                                             .time = std::int32_t(std::chrono::seconds(boost.lasts).count())});
    host_.goods.Give(player, reward);
  }
};

}  // namespace

void AddDayEvents(const FeatureHost& host) { host.gateway.Add<DayEvents>(host); }
