// How the league counts spins, and what the end of its season pays.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/ranks.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"

using namespace PlatEvent;

namespace {

constexpr std::int32_t kLeague = 101;

struct RanksTest : FeaturesTest {
  RanksTest() {
    Reconnect();
    ServerPlayer().level = 20;
    ServerPlayer().coins = 100'000'000;
  }
  msg::Sub<RankMachinePointCfg> Told() {
    const LastSaid<Rsp_GetPlatInfo> all(GET_PLAT_INFO);
    Say(GET_PLAT_INFO, Req_GetPlatInfo());
    return all->cfg->rankCfg;
  }
  std::vector<int> Frames() {
    std::vector<int> frames;
    for (const int frame : {40'004, 40'005})
      if (!goods.Timed(ServerPlayer(), frame).empty()) frames.push_back(frame);
    return frames;
  }
};

// The cases are the places next to each limit, such as the last place that is promoted and the first that isn't.
TEST_F(RanksTest, ASeasonPaysAndMovesAsItsListSays) {
  const struct {
    int dan, place, next, hours;
    std::vector<int> frames;
  } cases[] = {{1, 1, 2, 3, {}},        {2, 5, 3, 0, {}},         {2, 6, 2, 0, {}},         {2, 15, 2, 0, {}},
               {2, 16, 1, 0, {}},       {1, 20, 1, 0, {}},        {3, 3, 4, 1, {40'004}},   {4, 16, 3, 0, {}},
               {9, 2, 10, 2, {40'005}}, {10, 20, 9, 0, {40'004}}, {15, 1, 15, 3, {40'005}}, {14, 4, 15, 0, {40'005}}};
  for (const auto& c : cases) {
    SCOPED_TRACE("division " + std::to_string(c.dan) + ", place " + std::to_string(c.place));
    const auto cfg = Told();
    const auto& prizes = cfg->pointsReward.at(std::size_t(c.dan - 1))->danPointReward;
    const std::int64_t promised =
        std::size_t(c.place) <= prizes.size() ? *prizes[std::size_t(c.place - 1)]->goods.front()->num : 0;
    const std::int64_t coins = ServerPlayer().coins;
    const LastSaid<RankMachineEnd> end(RANK_END);
    Wish("league " + std::to_string(c.place) + " " + std::to_string(c.dan) + "\nseason over " +
         std::to_string(c.place));
    EXPECT_EQ(*end->lastDan, c.dan);
    EXPECT_EQ(*end->rank, c.place);
    EXPECT_EQ(*end->curDan, c.next);
    EXPECT_EQ(ServerPlayer().coins - coins, promised);
    EXPECT_EQ(promised > 0, c.place <= 15);
    const auto& marks = cfg->rankUpDown.at(std::size_t(c.dan - 1));
    EXPECT_EQ(c.next - c.dan, c.place <= marks->up ? 1 : c.place > marks->down ? -1 : 0) << "as the lines say";
    int hours = 0;
    for (const auto& prop : end->rankReward->propInfo)
      if (prop->propID == GoodsLists::kDoubleExp) hours += prop->time / kHourSeconds;
    EXPECT_EQ(hours, c.hours);
    EXPECT_EQ(Frames(), c.frames);
  }
}

TEST_F(RanksTest, APlayerWithoutPointsIsLast) {
  Wish("season over 20");
  const LastSaid<Rsp_GetRankList> list(GET_RANK_LIST);
  Say(GET_RANK_LIST, Req_GetRankList{.rankType = kLeague});
  EXPECT_EQ(*list->rankInfoList.front()->score, 0);
  EXPECT_EQ(*list->userRankInfo->rank, 20);
}

TEST_F(RanksTest, HigherBetsBringMorePointsAndDoublePointsFromTheFifthOn) {
  SitDown();
  const LastSaid<RankMachineOutPoint> told(RANK_POINT_OUT);
  const int points[] = {1, 2, 3, 4, 10, 12};
  std::int64_t all = 0;
  const auto& bets = machine->entered->betList;
  ASSERT_EQ(bets.size(), std::size(points));
  for (std::size_t i = 0; i < bets.size(); ++i) {
    Want("nothing");
    Spin(bets[i]);
    EXPECT_EQ(*told->userPoint, all += points[i]) << bets[i];
  }
}

TEST_F(RanksTest, OpensWithItsLevel) {
  SitDown();
  Wish("league 3 9");
  for (const int level : {19, 20}) {
    ServerPlayer().level = level;
    const LastSaid<Rsp_GetRankList> list(GET_RANK_LIST);
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kLeague});
    EXPECT_EQ(list.operator->().has(), level == 20);
    EXPECT_DOUBLE_EQ(store.rankAdd(ServerPlayer()), level == 20 ? 0.08 : 0);
  }
}

}  // namespace
