#include "features/clubs/clubs.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/machine.h"
#include "api/pop_scene.h"
#include "api/stamp.h"
#include "api/user.h"
#include "changes.h"
#include "crash_fixture.h"
#include "engine/folders.h"
#include "features/clubs/club_codes.h"
#include "features/clubs/panel_ids.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "protocol/Club.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

struct InClubs : GameFixture {
  InClubs() { game.balance.isExact = game.numbers.countsCoins = true; }
  void LogIn(const std::string& events) {
    Player::newcomer.level = 20;
    GameFixture::LogIn(events);
    game.Until("Club", 60);
    game.Wait(3);
  }
  void Open(const std::string& panel) {
    game.Tap("Club/BtnItem");
    game.Until(panel);
    game.Wait(2);
  }
  static std::int64_t Diamonds() { return GameApp::Interface().GetModel<IUserModel>()->Diamond(); }
};

TEST_F(InClubs, AClubIsFoundedOnceAndCostsItsPrice) {
  LogIn("");
  const std::int64_t before = Diamonds();
  Open("UIClubInit");
  game.Tap("BtnCreate");
  game.Until("UIClubCreate");
  game.Tap("UIClubCreate/BtnCreate");  // refused, as the club has no name
  game.Wait(1);
  EXPECT_FALSE(Clubs::Model().SelfClubInfo().has());
  game.Type("InputName", "Lucky Lions");  // another club has this name, so the server refuses it
  game.Tap("UIClubCreate/BtnCreate");
  game.Wait(1);
  EXPECT_FALSE(Clubs::Model().SelfClubInfo().has());
  EXPECT_EQ(Diamonds(), before);
  game.Type("InputName", "Testers");
  game.Tap("UIClubCreate/BtnCreate");
  game.Until("UIClubMain");
  EXPECT_FALSE(game.Sees("UIClubInit"));
  EXPECT_EQ(Diamonds(), before - 50);
  EXPECT_EQ(Clubs::Model().SelfRoleID(), int(ClubRoleIDType::Leader));
  game.Wait(30);  // until five members have joined, and said hello
  EXPECT_EQ(Clubs::Model().SelfClubInfo()->memList.size(), 6U);
  EXPECT_EQ(Clubs::Model().GetChatRecordList(EnumClubChatSort::Chat).size(), 5U);
  EXPECT_EQ(Refused(PlatEvent::OPER_CLUB_INFO), 1U) << "the name of another club";
}

TEST_F(InClubs, ANewClubOpensEvenIfItsFormIsClosedBeforeTheReply) {
  InjectNetworkFaults();
  LogIn("");
  Open("UIClubInit");
  game.Tap("BtnCreate");
  game.Until("UIClubCreate");
  game.Type("InputName", "Testers");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("UIClubCreate/BtnCreate");
  game.Tap("UIClubCreate/BtnClose");
  game.Gone("UIClubCreate");
  game.Until("UIClubMain");
  EXPECT_FALSE(game.Sees("UIClubInit"));
}

// Sends requests that ordinary members of a club aren't allowed to make.
TEST_F(InClubs, ForbiddenRequestsOfAMemberAreRefusedAndCostNothing) {
  LogIn("club 1\nclub invitation 9\n");
  const std::int64_t before = Diamonds(), ownClub = Clubs::Model().SelfClubInfo()->clubID;
  const auto operate = [](int oper) {
    Clubs::Net().ReqOperClubInfo({.oper = oper, .name = "Testers", .sign = "Hello", .limitLevel = 20});
  };
  const std::pair<int, std::function<void()>> kRequests[] = {
      {PlatEvent::OPER_CLUB_INFO, [&] { Clubs::Net().ReqJoinClubInfo(ownClub + 1); }},
      {PlatEvent::OPER_CLUB_INVITE, [&] { Clubs::Net().ReqOperClubInvite(true, ownClub + 8); }},
      {PlatEvent::OPER_CLUB_INFO, [&] { operate(ClubOperType::Create); }},
      {PlatEvent::OPER_CLUB_INFO, [&] { operate(ClubOperType::Change); }}};
  for (const auto& [command, request] : kRequests) {
    request();
    game.Wait(1);
    EXPECT_EQ(Refused(command), 1U);
    Clubs::Net().ReqGetClubInfo();
    game.Wait(1);
    EXPECT_EQ(Clubs::Model().SelfClubInfo()->clubID, ownClub);
    EXPECT_NE(Clubs::Model().SelfClubInfo()->name, "Testers");
    EXPECT_EQ(Diamonds(), before);
  }
}

// New members start without points. The test invites the same player twice, who must join only once.
TEST_F(InClubs, NewMembersStartWithoutPoints) {
  LogIn("club 1 0\n");
  Open("UIClubMain");
  const auto members = [] { return Clubs::Model().SelfClubInfo()->memList; };
  const std::size_t before = members().size();
  for (int press = 0; press < 2; ++press)
    Clubs::Net().ReqInviteClubPlayer(900'003, Clubs::Model().SelfClubInfo()->clubID);
  game.Wait(10);
  game.Tap("UIClubMain/BtnClose");
  game.Gone("UIClubMain");
  game.Wait(35);
  Open("UIClubMain");
  ASSERT_EQ(members().size(), before + 1);
  EXPECT_EQ(members().back()->nickName, "Dario");
  EXPECT_EQ(members().back()->point, 0);
  EXPECT_GT(members().front()->point, 0);
}

TEST_F(InClubs, GiftsOfMembersAreCollectedOnce) {
  LogIn("club 1\n");
  Open("UIClubMain");
  const std::int64_t before = Coins();
  Changes foot(game, "UIClubMain/Foot");
  game.Tap("BtnRequest");
  game.Tap("BtnCoin");
  EXPECT_FALSE(game.Sees("nOtherRequest"));
  game.Until("Foot/BtnCollect", 60);
  EXPECT_EQ(foot.ReadNew(), "BtnRequest: gone\nBtnCollect: there, COLLECT\n");
  game.Tap("Foot/BtnCollect");
  game.Until("UIClubReward");
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UIClubReward"), "YOUR CLUB HELPED YOU!, 500M");
  game.Gone("UIClubReward");
  EXPECT_EQ(foot.ReadNew(), "BtnCollect: gone\nBtnRequest: there, ASK FOR HELP\n");
  EXPECT_EQ(Coins(), before + 500'000);
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), Coins());
}

// The program is killed before the player has seen the gifts that COLLECT has brought.
struct KilledInClubs : CrashFixture, InClubs {};
TEST_F(KilledInClubs, GiftsAreShownAtTheNextLogin) {
  if (isFirst) {
    LogIn("club 1\n");
    Open("UIClubMain");
    game.Tap("BtnRequest");
    game.Tap("BtnCoin");
    game.Until("Foot/BtnCollect", 60);
    game.Tap("Foot/BtnCollect");
    game.Until("UIClubReward");
    Die();
  }
  ASSERT_TRUE(wasKilled);
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "CLUB GIFTS");
  game.Expect("UIAward/value", "500,000,000");
  CollectAward();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// Royal stamps are rare ones. Stamps 7 and 8 of the first book are royal, and the player has neither.
TEST_F(InClubs, VipTwoCanRequestOneRoyalStampAWeek) {
  LogIn("club 1\n");
  Open("UIClubMain");
  const auto isRefused = [this](int stamp) {
    const int season = GameApp::Interface().GetModel<IStampModel>()->CurSeason();
    Clubs::System().SendHelpMsg(ClubChatItemHelpType::Stamp,
                                PlatEvent::StampInfo{.season = season, .stampID = stamp, .num = 1});
    game.Wait(1);
    return Refused(PlatEvent::SYNC_CLUB_CHAT) == 1;
  };
  EXPECT_TRUE(isRefused(7)) << "the player has no VIP tier yet";
  TriggerEvents("vip 2 1000\n");
  game.Wait(2);
  EXPECT_FALSE(isRefused(7));
  CloseVipNews();
  game.Wait(1);
  game.Tap("BtnRequest");
  game.Tap("BtnStamp");
  game.Until("UIClubStamp");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIClubStamp/Needs"), "6 Days left") << "until the next request for a royal stamp";
  game.Tap("UIClubStamp/BtnClose");
  EXPECT_TRUE(isRefused(8)) << "this week's request is used up";
  EXPECT_FALSE(isRefused(1)) << "other stamps can be requested";
}

TEST_F(InClubs, ADuplicateStampGoesToAMember) {
  Player::newcomer.level = 20;
  EnterAMachine("club 1\nclub asks 8\nstamp spin 8 8\n");
  const auto copies = [] {
    const int season = GameApp::Interface().GetModel<IStampModel>()->CurSeason();
    return *GameApp::Interface().GetModel<IGoodsModel>()->GetUserStampInfo(season, 8)->totalNum;
  };
  game.Tap("ButtonSpin");
  game.Until("UIStampCollectAward", 30);
  game.Gone("UIStampCollectAward", 30);
  EXPECT_EQ(copies(), 2);
  Clubs::System().OpenClub();
  game.Until("UIClubMain");
  game.Wait(1);
  game.Tap("UIClubChatItemType3/BtnHelp");
  game.Until("UIClubStampTip");
  EXPECT_EQ(game.Text("UIClubStampTip/lName"),
            *Clubs::Model().GetChatRecordList(EnumClubChatSort::Request).back()->nickName);
  game.Tap("BtnSure");
  game.Gone("UIClubStampTip");
  game.Wait(2);
  EXPECT_EQ(copies(), 1);
}

TEST_F(InClubs, AStampFromAMemberCanCompleteABook) {
  LogIn("club 1\nvip 2 1000\nstamp book 0\n");
  Open("UIClubMain");
  const std::int64_t before = Coins();
  const int season = GameApp::Interface().GetModel<IStampModel>()->CurSeason();
  Clubs::System().SendHelpMsg(ClubChatItemHelpType::Stamp,
                              PlatEvent::StampInfo{.season = season, .stampID = 8, .num = 1});
  game.Until("Foot/BtnCollect", 60);
  game.Tap("UIClubChatItemType3/BtnCollect");  // the button in the request itself, not the one below the chat
  game.Until("UIClubReward/StampItem");
  game.Until("CompleteAward", 30);
  game.Wait(0.5);
  game.Tap("CompleteAward/Btn");
  game.Gone("UIStampCollectAward");
  game.Wait(3);
  EXPECT_EQ(Coins(), before + 500'000);
}

// Once the player has left the club, the lobby's club button opens the list of all clubs.
TEST_F(InClubs, LeavingLeadsBackToTheOtherClubs) {
  LogIn("club 2\n");
  Open("UIClubMain");
  game.Tap("BtnMenu");
  game.Tap("Exit");
  game.Until("UIClubTip");
  game.Gone("UIClubMenu", 2);
  game.Tap("BtnSure");
  game.Gone("UIClubMain");
  game.Wait(1);
  Open("UIClubInit");
  game.Tap("Tab2");
  game.Wait(1);
  EXPECT_TRUE(game.Sees("nNoInvation"));
  game.Tap("Tab1");
  game.Wait(1);
  const auto rows = Shown::Rows(game.Find("UIClubInit/ScrollRecommend/Content"));
  // Finds a club that the player can join: some are full, or require a VIP tier.
  const Node& row = **std::ranges::find_if(rows, [](const Node* each) {
    const std::string needs = Shown::Words(*each, "levelNum");
    return each->FindDeep("joinButton")->Get<Button>()->Usable() && needs.ends_with("VIP 0");
  });
  const std::string chosen = Shown::Words(row, "clubName");
  game.TapAt(Input::WorldToScreen(row.FindDeep("joinButton")->WorldRect().Center()));
  game.Until("UIClubMain");
  EXPECT_EQ(Clubs::Model().SelfClubInfo()->name, chosen);
}

TEST_F(InClubs, ASeasonsRewardsComeOneAfterTheOtherAndOnlyOnce) {
  LogIn("club 1\nclub points 590\nclub season\n");
  EXPECT_TRUE(game.Sees("Club/RedNull"));
  const std::int64_t coins = Coins(), diamonds = Diamonds();
  game.Tap("Club/BtnItem");
  game.Until("UIClubRankEnd");
  game.Wait(1);
  game.Tap("btn_collect");
  game.Until("UIClubRankMemberEnd");
  game.Wait(1);
  game.Tap("btn_collect");
  game.Until("UIClubPassReward");
  CollectAward();
  game.Wait(2);
  EXPECT_EQ(Coins(), coins + 600'000 + 300'000);
  EXPECT_EQ(Diamonds(), diamonds + 5);
  game.Tap("UIClubMain/BtnClose");
  game.Gone("UIClubMain");
  Open("UIClubMain");
  EXPECT_FALSE(game.Sees("UIClubRankEnd"));
}

TEST_F(InClubs, SeasonRewardsUnseenAtLogoutAreShownAtTheNextLogin) {
  LogIn("club 1\nclub points 590\nclub season\n");
  const std::int64_t coins = Coins();
  game.Tap("Club/BtnItem");
  game.Until("UIClubRankEnd");
  game.Wait(1);
  game.Tap("btn_collect");
  game.Until("UIClubRankMemberEnd");
  LogOut();
  game.Tap("BtnLater");
  for (const char* const title : {"MEMBERS' RANKING", "CLUB PASS"}) {
    game.Until("UIAward", 60);
    game.Expect("UIAward/Title", title);
    CollectAward();
  }
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_EQ(Coins(), coins + 600'000 + 300'000);
}

TEST_F(InClubs, SeasonRewardsOpenTheClubOnceThePlayerIsBackInTheLobby) {
  Player::newcomer.level = 20;
  EnterAMachine("club 3\nclub points 450\nclub season\n");
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("UIClubMain");
}

// The season has ended, and the player leaves the club before opening its page.
TEST_F(InClubs, SeasonRewardsAreCollectedWithoutAClub) {
  LogIn("club 3\nclub points 650\nclub season\n");
  const std::int64_t coins = ServerValue();
  Clubs::Net().ReqExitClubInfo();
  game.Wait(2);
  ASSERT_FALSE(Clubs::Model().SelfClubInfo());
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIClubMain);
  game.Wait(3);
  EXPECT_GT(ServerValue(), coins);
}

}  // namespace
