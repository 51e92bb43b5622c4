#include "features/gifts/limit_gift_times.h"
#include "api/pop_scene.h"
#include "base/time_units.h"

#include <gtest/gtest.h>

namespace {

constexpr std::int64_t kRuns = 4 * kHourMillis, kBegan = 1'700'000'000'000;
constexpr QHModelData::LimitGiftCfg kPauses{
    .CDLogin = 20 * kHourMillis, .CDLobby = 30 * kHourMillis, .CDZF = 40 * kHourMillis, .CDGenInter = 8 * kHourMillis};

struct Case {
  PopScene moment;
  int hours;  // hours since the start of the last offer
  bool isBought, isOffered, shows;
};

// An offer of the gift lasts for 4 hours. The pause until the next offer:
//   - at another moment than the last offer: 8 hours
//   - at the same moment, here the login: 20 hours
//   - after a purchase: 40 hours
TEST(LimitGiftTimes, TheGiftPausesAfterAnOffer) {
  constexpr Case kCases[] = {
      {PopScene::Login, 3, false, false, true},        {PopScene::Login, 5, false, true, false},
      {PopScene::Login, 13, false, true, true},        {PopScene::Login, 13, false, false, false},
      {PopScene::Login, 25, false, false, true},       {PopScene::BackToLobby, 13, false, false, true},
      {PopScene::BackToLobby, 25, true, false, false}, {PopScene::BackToLobby, 45, true, false, true},
  };
  for (const Case& each : kCases) {
    LimitGiftTimes times;
    each.isBought ? times.MarkBought(kBegan) : times.MarkSeen(PopScene::Login, kBegan);
    const LimitGiftTimes kept(times.ToSave(0));
    EXPECT_EQ(kept.MayShow(each.moment, kPauses, kRuns, kBegan + each.hours * kHourMillis, each.isOffered), each.shows)
        << int(each.moment) << " after " << each.hours << " hours";
  }
  EXPECT_TRUE(LimitGiftTimes().MayShow(PopScene::Login, kPauses, kRuns, kBegan, false));
}

}  // namespace
