// What each day's sign-in pays, over several weeks.

#include "features_fixture.h"

#include "base/time_units.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

enum Kind { kCalendar = 1, kProgram = 2, kChests = 3 };

struct SignIns : FeaturesTest {
  SignIns() {
    now = now / kDaySeconds * kDaySeconds + kDaySeconds / 2;
    Reconnect();
  }
  const std::vector<msg::Sub<SignCfg>>& Rows(Kind kind) const {
    return (*std::ranges::find(told->cfg->sgGroupCfg, kind, [](const auto& group) { return *group->type; }))->cfg;
  }
  // Signs in, and returns the coins that this pays.
  std::int64_t SignIn(Kind kind) {
    const std::int64_t before = ServerPlayer().coins;
    Say(SIGN_AWARD, Req_ReceiveSignAward{.type = kind});
    return ServerPlayer().coins - before;
  }
  static int Stamps(const SignCfg& row) {
    return row.rewardCfg.size() < 2 ? -1 : int(msg::Parse<StampPackage>(*row.rewardCfg[1]->param)->type);
  }

  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  const LastSaid<Rsp_ReceiveSignAward> signedIn{SIGN_AWARD};
};

// Every tenth day, the player misses a day, which must not reset the progress.
TEST_F(SignIns, BringWhatTheCalendarAndItsChestsShow) {
  constexpr int kLast = 30, kDaysInWeek = 7;
  const std::set<int> chests = {5, 15, 30};
  for (int day = 1; day <= 2 * kLast + 5; ++day, now += day % 10 == 0 ? 2 * kDaySeconds : kDaySeconds) {
    SCOPED_TRACE(day);
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    const SignCfg& today = *Rows(kCalendar)[std::size_t((day - 1) % kDaysInWeek)];
    const int signIns = (day - 1) % kLast + 1;
    std::int64_t coins = *today.rewardCfg[0]->num;
    for (const auto& chest : Rows(kChests))
      if (chest->day == signIns) coins += *chest->rewardCfg[0]->num;
    EXPECT_EQ(SignIn(kCalendar), coins);
    EXPECT_EQ(bool(signedIn->rewardInfoAccrue), chests.contains(signIns));
    EXPECT_EQ(signedIn->rewardInfo->stamp ? int(*signedIn->rewardInfo->stamp->type) : -1, Stamps(today));
    EXPECT_EQ(signedIn->accumulate, signIns);
    EXPECT_EQ(signedIn->statusDay, (2 << ((day - 1) % kDaysInWeek + 1)) - 2) << "a bit for each day of the week";
    EXPECT_EQ(SignIn(kCalendar), 0) << "once a day";
  }
}

// The calendar shows what past days have paid, although the prizes of later days may have grown with the player's bets.
TEST_F(SignIns, PastDaysShowWhatTheyHavePaid) {
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  const std::int64_t first = SignIn(kCalendar), second = *Rows(kCalendar)[1]->rewardCfg[0]->num;
  now += kDaySeconds;
  ServerPlayer().level = 100, ServerPlayer().usualBet = 3'000'000, ServerPlayer().coins = 1'000'000'000;
  Reconnect();
  Say(GET_PLAT_INFO, Req_GetPlatInfo());
  EXPECT_EQ(Rows(kCalendar)[0]->rewardCfg[0]->num, first);
  EXPECT_GT(Rows(kCalendar)[1]->rewardCfg[0]->num, second);
}

TEST_F(SignIns, TheSeventhDayOfAnAccountCountsTheOthers) {
  const struct {
    std::vector<int> days;
    int bits, times;
  } cases[] = {{{0, 1, 3, 6}, 2 + 4 + 16 + 128, 3}, {{0, 1, 2, 3, 4, 5, 6}, 254, 6}, {{6}, 128, 1}};
  for (const auto& each : cases) {
    const std::int64_t born = now += 10 * kDaySeconds;
    ServerPlayer().createTime = born;
    Wish("signed 0 0 9");
    for (const int day : each.days) {
      now = born + day * kDaySeconds;
      Say(GET_PLAT_INFO, Req_GetPlatInfo());
      EXPECT_EQ(SignIn(kProgram), *Rows(kProgram)[0]->rewardCfg[0]->num * (day < 6 ? 1 : each.times)) << day;
    }
    EXPECT_EQ(signedIn->statusDay, each.bits);
  }
}

}  // namespace
