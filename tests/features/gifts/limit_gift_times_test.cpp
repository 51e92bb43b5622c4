#include "features/gifts/limit_gift_times.h"
#include "api/pop_scene.h"

#include <gtest/gtest.h>

namespace {

constexpr std::int64_t kHour = 3'600'000, kRuns = 4 * kHour, kBegan = 1'700'000'000'000;
constexpr QHModelData::LimitGiftCfg kPauses{
    .CDLogin = 20 * kHour, .CDLobby = 30 * kHour, .CDZF = 40 * kHour, .CDGenInter = 8 * kHour};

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
    EXPECT_EQ(kept.MayShow(each.moment, kPauses, kRuns, kBegan + each.hours * kHour, each.isOffered), each.shows)
        << int(each.moment) << " after " << each.hours << " hours";
  }
  EXPECT_TRUE(LimitGiftTimes().MayShow(PopScene::Login, kPauses, kRuns, kBegan, false));
}

}  // namespace
