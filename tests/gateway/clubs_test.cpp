// A club's seasons, and what its members may do.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "protocol/Club.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"

using namespace PlatEvent;

namespace {

struct ClubsTest : FeaturesTest {
  enum Oper { kCreate = 1, kChange, kJoin, kExit };
  enum Role { kLeader, kAdmin, kOther };
  enum Talk { kText, kFace, kRequest };
  enum Help { kHelp = 1, kAward };
  static constexpr std::int32_t kClubRank = 106, kMemberRank = 107;

  ClubsTest() {
    Reconnect();
    ServerPlayer().level = 20;
  }
  msg::Sub<Rsp_GetClubInfo> State() { return kept.Known(ServerPlayer()); }
  msg::Sub<ClubMemberInfo> Self(const msg::Sub<Rsp_GetClubInfo>& state) {
    return *std::ranges::find(state->clubInfo->memList, ServerPlayer().userID,
                              [](const auto& each) { return *each->userID; });
  }
  // Returns the error code with which the gateway refuses the request, or 0 if the request is accepted.
  int Refusal(std::int32_t command, const msg::Message& request) {
    Object listener;
    int why = 0;
    GFW_GamePrivate::gamePrivateMsgEvent.Add(listener, [&why](std::int32_t id, std::string_view body) {
      if (id == NOTIFY_EXCEPTION) why = *msg::Parse<Rsp_Exception>(body)->code;
    });
    Say(command, request);
    return why;
  }
  const PlayerRecord<Rsp_GetClubInfo> kept{*players, "club"};
};

// Each case is a season of one week. `place` is the club's place in its tier, and `points` are the player's own points.
TEST_F(ClubsTest, ASeasonPaysForTheClubTheChestAndThePlace) {
  const struct {
    std::int32_t tier, place, next;
    std::int64_t diamonds, points, chest, prize;
  } cases[] = {{1, 1, 2, 20, 0, 300'000, 0},
               {2, 2, 3, 20, 99, 300'000, 0},
               {3, 3, 4, 30, 100, 450'000, 0},
               {4, 3, 5, 40, 299, 450'000, 300'000},
               {5, 1, 5, 100, 300, 600'000, 300'000},
               {5, 4, 5, 25, 599, 600'000, 300'000},
               {3, 4, 3, 15, 600, 1'000'000, 300'000},
               {2, 10, 2, 10, 999, 1'000'000, 500'000},
               {4, 11, 4, 0, 1'000, 2'000'000, 500'000},
               {2, 12, 2, 0, 1'999, 2'000'000, 500'000},
               {2, 13, 1, 0, 2'000, 5'000'000, 500'000},
               {5, 15, 4, 0, 205, 450'000, 300'000},
               {1, 15, 1, 0, 190, 450'000, 0},
               {1, 4, 1, 5, 2'011, 5'000'000, 1'000'000}};
  Wish("club 1");
  int season = State()->clubInfo->leagueSeason;
  for (const auto& c : cases) {
    SCOPED_TRACE("tier " + std::to_string(c.tier) + ", place " + std::to_string(c.place));
    auto state = State();
    now = state->clubInfo->endTime - 1;
    state->clubInfo->leagueLv = c.tier;
    kept.Keep(ServerPlayer(), *state);
    const LastSaid<Rsp_GetRankList> ranking(GET_RANK_LIST);
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kClubRank});
    std::vector<std::int64_t> rivals;
    const auto league = msg::Parse<LeagueRankMsg>(*ranking->teamMsg);
    for (const auto& club : league->rankList)
      if (club->clubID != state->clubInfo->clubID) rivals.push_back(*club->score);
    ASSERT_EQ(rivals.size(), 14U);

    Say(GET_CLUB_INFO, Req_GetClubInfo());  // lets the server update the club's state before the test changes it
    state = State();
    state->clubInfo->curPoint = c.place == 15 ? rivals.back() - 1 : rivals[std::size_t(c.place - 1)];
    int ahead = 0, other = 0;
    for (const auto& member : state->clubInfo->memList) {
      const bool isSelf = member->userID == ServerPlayer().userID;
      member->point = isSelf ? c.points : 2'010 / ++other;
      ahead += member->point > c.points;
    }
    kept.Keep(ServerPlayer(), *state);
    ++now;
    const std::int64_t coins = ServerPlayer().coins, diamonds = ServerPlayer().diamonds;
    const LastSaid<Rsp_GetClubInfo> told(GET_CLUB_INFO);
    Say(GET_CLUB_INFO, Req_GetClubInfo());
    const LastSaid<Rsp_CollectClubPassAward> brought(COLLECT_CLUB_PASS_AWARD);
    for (int time = 0; time < 2; ++time) Say(COLLECT_CLUB_PASS_AWARD, Req_CollectClubPassAward());
    EXPECT_EQ(ServerPlayer().coins - coins, c.chest + c.prize);
    EXPECT_EQ(ServerPlayer().diamonds - diamonds, c.diamonds);
    EXPECT_EQ(*brought->awardLeagueMem->coins, c.prize);
    EXPECT_EQ(*brought->awardLeagueMem->rank, ahead + 1);
    EXPECT_EQ(*brought->awardLeague->rank, c.place);

    const auto& club = told->clubInfo;
    EXPECT_EQ(*club->leagueLv, c.next);
    EXPECT_EQ(*club->leagueSeason, ++season);
    EXPECT_EQ(*club->endTime, now + kWeekSeconds);
    EXPECT_EQ(*club->curPoint, 0);
    for (const auto& member : club->memList) EXPECT_EQ(*member->point, 0);
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kMemberRank});
    EXPECT_TRUE(ranking->rankInfoList.empty()) << "a place without points brings nothing";
    EXPECT_EQ(*club->historyList.front()->rank, c.place);
    EXPECT_EQ(*club->historyList.front()->leaLv, c.tier);
    EXPECT_EQ(*club->historyList.front()->season, season - 1);
  }
  EXPECT_EQ(*State()->clubInfo->highLeaRank, 1);
  EXPECT_EQ(*State()->clubInfo->highLeaLv, 5);
}

TEST_F(ClubsTest, PlayersWhoMeetAClubsConditionsCanJoinIt) {
  goods.addVipPoints(ServerPlayer(), 0);
  int joined = 0, refused = 0;
  for (const std::int64_t level : {13, 14, 19, 20, 49, 50, 100}) {
    ServerPlayer().level = level;
    const LastSaid<Rsp_GetClubInfo> told(GET_CLUB_INFO);
    Say(GET_CLUB_INFO, Req_GetClubInfo());
    const auto clubs = told->recomList;
    for (const auto& club : clubs) {
      const bool isOpen = level >= club->limitLevel && players->vip(ServerPlayer()).tier >= club->limitVip;
      const bool isIn = Refusal(OPER_CLUB_INFO, Req_OperClubInfo{.oper = kJoin, .clubID = *club->clubID}) == 0;
      EXPECT_EQ(isIn, isOpen) << *club->name << " at level " << level;
      if (isIn) {
        EXPECT_EQ(*State()->clubInfo->name, *club->name);
        EXPECT_EQ(State()->clubInfo->memList.size(), std::size_t(club->memNum + 1));
        Say(OPER_CLUB_INFO, Req_OperClubInfo{.oper = kExit});
      }
      isIn ? ++joined : ++refused;
    }
  }
  EXPECT_GT(joined, 0);
  EXPECT_GT(refused, 0);
}

TEST_F(ClubsTest, ANewClubGetsMembersEvenIfThePlayerReconnectsAtOnce) {
  ServerPlayer().diamonds = 50;
  Say(OPER_CLUB_INFO, Req_OperClubInfo{.oper = kCreate, .name = "Testers", .st = 1});
  Reconnect();
  Say(GET_CLUB_INFO, Req_GetClubInfo());
  RunFor(31);
  EXPECT_EQ(State()->clubInfo->memList.size(), 6);
}

TEST_F(ClubsTest, OnlyPlayersWhoMeetTheConditionsJoinANewClub) {
  const struct {
    std::int32_t level, vip, isOpen;
    std::size_t members;
  } cases[] = {{14, 0, 1, 6}, {100, 3, 1, 6}, {14, 0, 0, 1}};
  for (const auto& c : cases) {
    ServerPlayer().diamonds = 50;
    Say(OPER_CLUB_INFO,
        Req_OperClubInfo{.oper = kCreate, .name = "Testers", .limitLevel = c.level, .limitVip = c.vip, .st = c.isOpen});
    RunFor(31);
    const auto club = State();
    EXPECT_EQ(club->clubInfo->memList.size(), c.members);
    for (const auto& member : club->clubInfo->memList)
      EXPECT_TRUE(member->userID == ServerPlayer().userID || (member->level >= c.level && member->vipLv >= c.vip));
    Say(OPER_CLUB_INFO, Req_OperClubInfo{.oper = kExit});
  }
}

TEST_F(ClubsTest, PlayersWithoutAClubAreInvitedOnceADay) {
  for (int day = 0; day < 3; ++day) {
    for (const std::size_t invitations : {1, 0}) {
      Say(GET_CLUB_INFO, Req_GetClubInfo());
      RunFor(61);
      const auto invited = State()->invitedList;
      EXPECT_EQ(invited.size(), invitations) << "day " << day;
      for (const auto& each : invited) Say(OPER_CLUB_INVITE, Req_OperClubInvite{.agree = 0, .clubID = *each->clubId});
    }
    now += kDaySeconds;
  }
}

TEST_F(ClubsTest, InvitedPlayersJoinWhileThereIsRoom) {
  constexpr std::int64_t kDario = 900'003;
  const struct {
    const char* club;
    std::size_t members, later;
  } cases[] = {{"club 8", 7, 8}, {"club 9", 16, 16}};
  for (const auto& c : cases) {
    Wish(c.club);
    EXPECT_EQ(State()->clubInfo->memList.size(), c.members);
    for (int time = 0; time < 2; ++time) {
      Say(INVITE_CLUB_PLAYER, Req_InviteClubPlayer{.userList = {kDario}});
      RunFor(4.5);
      EXPECT_EQ(State()->clubInfo->memList.size(), c.later) << c.club;
    }
  }
}

TEST_F(ClubsTest, LeadersAppointAndAdminsOnlyRemoveOrdinaryMembers) {
  enum { kBindAdmin = 1, kUnBindAdmin, kKickOut };
  const struct {
    Role own, other;
    int oper;
    bool may;
  } cases[] = {{kLeader, kOther, kBindAdmin, true}, {kLeader, kAdmin, kUnBindAdmin, true},
               {kLeader, kAdmin, kKickOut, true},   {kLeader, kOther, kKickOut, true},
               {kAdmin, kOther, kBindAdmin, false}, {kAdmin, kAdmin, kUnBindAdmin, false},
               {kAdmin, kAdmin, kKickOut, false},   {kAdmin, kLeader, kKickOut, false},
               {kAdmin, kOther, kKickOut, true},    {kOther, kOther, kKickOut, false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(std::to_string(c.own) + " does " + std::to_string(c.oper) + " to " + std::to_string(c.other));
    Wish("club 1 " + std::to_string(c.own));
    const auto before = State()->clubInfo->memList;
    const auto other = std::ranges::find_if(
        before, [&](const auto& each) { return each->roleID == c.other && each->userID != ServerPlayer().userID; });
    const int refused = Refusal(OPER_CLUB_MEM, Req_OperClubMem{.oper = c.oper, .operUserID = *(*other)->userID});
    EXPECT_EQ(refused == 0, c.may);
    const auto now = State()->clubInfo->memList;
    const auto changed = std::ranges::find(now, *(*other)->userID, [](const auto& each) { return *each->userID; });
    if (c.may && c.oper == kKickOut)
      EXPECT_EQ(changed, now.end());
    else
      EXPECT_EQ(*(*changed)->roleID, !c.may ? c.other : c.oper == kBindAdmin ? kAdmin : kOther);
  }
}

TEST_F(ClubsTest, TheEndOfThePassMakesAMemberAnAdmin) {
  Wish("club 1\nclub points 1999");
  EXPECT_EQ(*Self(State())->roleID, kOther);
  Wish("club points 1");
  EXPECT_EQ(*Self(State())->roleID, kAdmin);
}

TEST_F(ClubsTest, TheClubsPointsAreTheSumOfItsMembers) {
  Wish("club 1\nclub points 70");
  std::int64_t before = 0;
  for (int time = 0; time < 3; ++time) {
    Say(GET_CLUB_INFO, Req_GetClubInfo());
    const auto state = State();
    std::int64_t all = 0;
    for (const auto& member : state->clubInfo->memList) all += member->point;
    EXPECT_EQ(*state->clubInfo->curPoint, all);
    EXPECT_GT(all, before);
    before = all;
    now += 7'200;
  }
}

TEST_F(ClubsTest, MembersPlayToTheSeasonsEndEvenIfThePlayerIsAway) {
  std::set<std::int64_t> scores;
  for (const std::int64_t away : {std::int64_t(1), 3 * kDaySeconds}) {
    Wish("club 1");
    now = State()->clubInfo->endTime - away;
    Say(GET_CLUB_INFO, Req_GetClubInfo());
    now += away;
    Say(GET_CLUB_INFO, Req_GetClubInfo());
    scores.insert(*State()->clubInfo->historyList.front()->point);
  }
  EXPECT_EQ(scores.size(), 1);
}

TEST_F(ClubsTest, PointsRaiseTheClubsLevel) {
  Wish("club 11");  // a small club of level 1
  const struct {
    int points, level, left;
  } cases[] = {{999, 1, 999}, {1, 2, 0}, {1'999, 2, 1'999}, {1, 3, 0}, {7'500, 5, 500}};
  for (const auto& c : cases) {
    Wish("club points " + std::to_string(c.points));
    EXPECT_EQ(*State()->clubInfo->level, c.level);
    EXPECT_EQ(*State()->clubInfo->point, c.left);
  }
}

// A member can send three requests of each kind a day. A request for coins is filled when five members have helped.
TEST_F(ClubsTest, AMemberAsksThriceADayAndHelpsEachRequestOnce) {
  constexpr int kTooManyRequests[] = {43, 42}, kHasHelped = 47, kFewStamps = 38;
  Wish("club 1");
  const auto ask = [this](int item, int stamp = 0) {
    Req_SyncClubChat request{.type = kRequest, .chat = ""};
    request.itemHelp = ItemHelp{.itemType = item};
    if (stamp > 0)
      request.itemHelp->stamp = StampInfo{.season = StampAlbums(host).Season(ServerPlayer()), .stampID = stamp};
    return Refusal(SYNC_CLUB_CHAT, request);
  };
  for (int day = 0; day < 2; ++day) {
    for (int item = 0; item < 2; ++item)
      for (int time = 0; time < 4; ++time)
        EXPECT_EQ(ask(item, item), time < 3 ? 0 : kTooManyRequests[item]) << item << " " << time;
    now += 25;
    Say(GET_CLUB_INFO, Req_GetClubInfo());
    const auto soon = State();
    for (const auto& chat : soon->clubInfo->chats)
      if (chat->type == kRequest && chat->sendUserID == ServerPlayer().userID)
        EXPECT_EQ(*chat->status, 1) << "the request is filled";
    now += kDaySeconds;
  }
  // days later, the filled requests must still be there, because the player hasn't collected them
  for (int visit = 0; visit < 40; ++visit) {
    now += 9'000;
    Say(GET_CLUB_INFO, Req_GetClubInfo());
  }
  int filled = 0;
  const auto state = State();
  for (const auto& chat : state->clubInfo->chats) {
    if (chat->type != kRequest) continue;
    const bool isOwn = chat->sendUserID == ServerPlayer().userID, isStamp = chat->itemHelp->itemType == 1;
    const std::int64_t coins = ServerPlayer().coins;
    if (isOwn) {
      EXPECT_EQ(Refusal(OPER_CLUB_CHAT, Req_OperClubChat{.oper = kAward, .msgID = *chat->msgID}), 0);
      EXPECT_EQ(ServerPlayer().coins - coins, isStamp ? 0 : 500'000);
      EXPECT_EQ(chat->process.size(), isStamp ? 1U : 5U);
      ++filled;
    } else if (chat->status == 0) {
      const int help = Self(State())->help;
      for (int time = 0; time < 2; ++time)
        EXPECT_EQ(Refusal(OPER_CLUB_CHAT, Req_OperClubChat{.oper = kHelp, .msgID = *chat->msgID}), isStamp ? kFewStamps
                                                                                                   : time == 0
                                                                                                       ? 0
                                                                                                       : kHasHelped);
      EXPECT_EQ(Self(State())->help, help + !isStamp);
    }
  }
  EXPECT_EQ(filled, 12);
  EXPECT_EQ(StampAlbums(host).Counts(ServerPlayer()).front(), 6);
}

}  // namespace
