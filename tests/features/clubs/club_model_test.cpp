#include "api/game_app.h"
#include "base/time_units.h"
#include "features/clubs/club_pass_rules.h"
#include "features/clubs/clubs.h"
#include "features/clubs/league_rows.h"
#include "game_fixture.h"

using namespace PlatEvent;

namespace {

constexpr std::int64_t kOwnID = 5;

msg::Sub<ChatInfo> Chat(std::int64_t id, int type, std::int64_t by, std::int64_t time) {
  ChatInfo chat{.type = type, .sendTime = time, .sendUserID = by, .status = 0, .msgID = id};
  if (type == ClubChatType::Request) chat.itemHelp = ItemHelp{.itemType = ClubChatItemHelpType::Coin};
  return chat;
}

struct ClubModelTest : GameFixture {
  ClubModel& model = Clubs::Model();
  ClubModelTest() {
    ClubInfo club{.clubID = 1};
    for (const auto& [id, role] : {std::pair(1, 0), {2, 1}, {3, 2}, {int(kOwnID), 2}})
      club.memList.push_back(ClubMemberInfo{.userID = id, .point = id * 10, .roleID = role});
    club.chats = {Chat(11, ClubChatType::Request, 3, 300), Chat(12, ClubChatType::Text, 99, 100),
                  Chat(13, ClubChatType::Request, 99, 200), Chat(14, ClubChatType::Emoji, 2, 250)};
    model.SelfClubInfo(std::move(club));
  }
  std::vector<std::int64_t> Ids(EnumClubChatSort sort) const {
    std::vector<std::int64_t> ids;
    for (const auto& chat : model.GetChatRecordList(sort)) ids.push_back(chat->msgID);
    return ids;
  }
  void Change(int oper, std::int64_t member) {
    model.UpdateMemberInfo(Rsp_SyncClubMem{.oper = oper, .userID = member}, kOwnID);
  }
};
using Ints = std::vector<std::int64_t>;

TEST_F(ClubModelTest, ChatIsSortedByTimeAndFormerMembersNeedNoHelp) {
  EXPECT_EQ(Ids(EnumClubChatSort::All), (Ints{12, 14, 11}));
  EXPECT_EQ(Ids(EnumClubChatSort::Chat), (Ints{12, 14}));
  EXPECT_EQ(Ids(EnumClubChatSort::Request), (Ints{11}));
  model.UpdateSyncClubChat(Rsp_SyncClubChat{.chatInfo = Chat(15, ClubChatType::Text, 1, 270), .oper = 0});
  EXPECT_EQ(Ids(EnumClubChatSort::All), (Ints{12, 14, 15, 11}));
  auto filled = Chat(11, ClubChatType::Request, 3, 300);
  filled->status = ClubHelpStatus::Filled;
  model.UpdateSyncClubChat(Rsp_SyncClubChat{.chatInfo = filled, .oper = 1});
  EXPECT_TRUE(model.IsCanGetAward(3));
  EXPECT_FALSE(model.IsCanGetAward(2));
  Change(ClubOperMemType::KickOut, 3);
  model.UpdateSyncClubChat(Rsp_SyncClubChat{.chatInfo = Chat(16, ClubChatType::Text, 1, 400), .oper = 0});
  EXPECT_EQ(Ids(EnumClubChatSort::Request), Ints{});
}

TEST_F(ClubModelTest, MembersChange) {
  Change(ClubOperMemType::UnBindAdmin, 2);
  EXPECT_EQ(model.Member(2)->roleID, int(ClubRoleIDType::Other));
  Change(ClubOperMemType::PostLeader, 3);  // member 3 becomes leader, because the old leader (member 1) has left
  EXPECT_EQ(model.LeaderID(), 3);
  EXPECT_FALSE(model.CheckIsInClub(1));
  Change(ClubOperMemType::SelfKickOut, 2);
  EXPECT_FALSE(model.CheckIsInClub(2));
  EXPECT_TRUE(model.SelfClubInfo().has());
  Change(ClubOperMemType::SelfKickOut, kOwnID);
  EXPECT_FALSE(model.SelfClubInfo().has());
  Change(ClubOperMemType::KickOut, 3);  // nothing happens, as the player has no club any more
}

TEST(ClubRules, ThePassShowsTheProgress) {
  constexpr std::int64_t kSteps[] = {0, 100, 300, 600, 1000, 2000}, kLaterSteps[] = {50, 100};
  const struct {
    std::int64_t points;
    int step;
    float fill;
  } cases[] = {{0, 0, 0},          {99, 0, 0.2376F}, {100, 1, 0.24F}, {200, 1, 0.33F},
               {1999, 4, 0.9998F}, {2000, 5, 1},     {9999, 5, 1}};
  for (const auto& c : cases) {
    EXPECT_EQ(ClubPass::StepAt(c.points, kSteps), c.step) << c.points;
    EXPECT_NEAR(ClubPass::FillAt(c.points, kSteps), c.fill, 0.001) << c.points;
  }
  EXPECT_EQ(ClubPass::FillAt(20, kLaterSteps), 0);  // below the first step
  EXPECT_EQ(ClubPass::FillAt(20, {}), 0);
}

TEST(ClubRules, Texts) {
  const std::pair<std::int64_t, const char*> logins[] = {{59 * 60, "last login : 1h ago"},
                                                         {90 * 60, "last login : 2h ago"},
                                                         {36 * kHourSeconds, "last login : 1 day ago"},
                                                         {49 * kHourSeconds, "last login : 2 days ago"},
                                                         {168 * kHourSeconds, "last login : over 7 days ago"}};
  for (const auto& [away, text] : logins) EXPECT_EQ(ClubSystem::GetLastLoginStatus(away, 0, false), text);
  EXPECT_EQ(ClubSystem::GetLastLoginStatus(168 * kHourSeconds, 0, true), "[Online]");
  const std::pair<int, const char*> places[] = {{1, "1ST"},   {2, "2ND"},   {3, "3RD"},   {4, "4TH"},
                                                {10, "10TH"}, {11, "11TH"}, {13, "13TH"}, {21, "21ST"}};
  for (const auto& [place, text] : places) EXPECT_EQ(LeagueRows::Ordinal(place), text);
}

}  // namespace
