// The club's pages: what they show, and what the player's actions there do.

#include "api/account.h"
#include "api/constants.h"
#include "api/game_app.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/server_clock.h"
#include "api/user.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/clubs/clubs.h"
#include "features/clubs/league_rows.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
using Strings = std::vector<std::string>;

namespace {

struct ClubPages : GameFixture {
  ClubPages() { game.balance.isExact = game.numbers.countsCoins = true; }
  int level = 20;
  void Open(const std::string& events, const std::string& panel = "UIClubMain") {
    Player::newcomer.level = level;
    LogIn(events);
    game.Until("Club", 60);
    game.Wait(3);
    game.Tap("Club/BtnItem");
    game.Until(panel);
    game.Wait(1.5);
  }
  void Tap(const std::string& name, double wait = 0.7) {
    game.Tap(name);
    game.Wait(wait);
  }
  std::string Text(const std::string& name) const { return game.Text(name); }
  void Happens(const std::string& events) {
    TriggerEvents(events);
    game.Wait(1.5);
  }
  // Returns the number of children that show `mark`.
  static int Marked(const Node& in, std::string_view mark) {
    return int(std::ranges::count_if(in.Children(), [&](const Node* each) { return Shown::Is(*each, mark); }));
  }
  static const ClubInfo& Club() { return *Clubs::Model().SelfClubInfo(); }
  static std::string Title(const ClubMemberInfo& member, bool isBest) {
    const std::string role = member.roleID == 0 ? "Leader" : member.roleID == 1 ? "Admin" : "";
    return isBest ? role.empty() ? "MVP" : "MVP/" + role : role;
  }
  static bool IsSelf(std::int64_t id) { return id == GameApp::Interface().GetModel<IAccountModel>()->UserID(); }
  // Returns the texts of each row, such as "1 Lucky Lions 12,198".
  static Strings Read(const Node& list, std::initializer_list<const char*> parts) {
    Strings rows;
    for (const Node* const row : Shown::Rows(list)) {
      std::string line;
      for (const char* const part : parts) line += (line.empty() ? "" : " ") + Shown::Words(*row, part);
      rows.push_back(line);
    }
    return rows;
  }
  // Checks that each row shows the right member's data.
  void ExpectMembers() const {
    const auto rows = Shown::Rows(game.Find("ScrollMember/Content"));
    ASSERT_GE(rows.size(), 9U);
    const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerTime();
    std::int64_t most = 0;
    for (const auto& member : Club().memList) most = std::max(most, *member->point);
    std::int64_t above = most;
    for (const Node* const row : rows) {
      const std::string name = Shown::Words(*row, "lName");
      SCOPED_TRACE(name);
      const auto found = std::ranges::find(Club().memList, name, [](const auto& each) { return *each->nickName; });
      ASSERT_NE(found, Club().memList.end());
      const ClubMemberInfo& member = **found;
      EXPECT_LE(member.point, above);
      above = member.point;
      EXPECT_EQ(Shown::Words(*row, "lPointNum"), std::to_string(member.point));
      EXPECT_EQ(Shown::Words(*row, "lHelpNum"), std::to_string(member.help));
      EXPECT_EQ(Shown::Words(*row, "lLevel"), "LV." + std::to_string(member.level));
      const std::int64_t days = (now - member.lastLogin) / kDaySeconds;
      EXPECT_EQ(Shown::Words(*row, "lState1"), member.online == 1 ? "[Online]" : "");
      EXPECT_THAT(Shown::Words(*row, "lState2"),
                  testing::StartsWith(member.online == 1 ? ""
                                      : days > 1         ? FormatText("last login : {0} days", days)
                                                         : "last"));
      EXPECT_EQ(Shown::Words(*row, "Role0") + Shown::Words(*row, "Role1") + Shown::Words(*row, "Role2"),
                Title(member, member.point == most));
      EXPECT_EQ(Shown::Is(*row, "BgOwn"), IsSelf(member.userID));
      if (!IsSelf(member.userID)) EXPECT_EQ(Shown::Picture(*row, "spHead"), "head_" + *member.picUrl);
    }
  }
};

TEST_F(ClubPages, ShowTheClubAndItsMembers) {
  Open("club 2 0\nclub points 450\n");  // a club of level 3 in the second tier, with 14 other members
  std::int64_t all = 0;
  for (const auto& member : Club().memList) all += member->point;
  EXPECT_EQ(Text("clubName"), "Night Owls");
  EXPECT_EQ(Text("clubID"), "ID : 1002");
  EXPECT_EQ(Text("clubPeople"), ": 15/18");
  EXPECT_EQ(Text("UIClubMain/clubLevel"), "3");
  EXPECT_EQ(Text("clubSign"), "We spin when others sleep");
  EXPECT_EQ(Text("UIClubMain/lClubPro"), FormatText("{0}/20000", all));
  EXPECT_EQ(Text("lSelfPro"), "450/600");
  const Node& main = game.Find("UIClubMain");
  EXPECT_EQ(Shown::Fill(main, "spSelfPro"), 75);
  EXPECT_EQ(Shown::Fill(main, "spClubPro"), std::lround(double(all) / 200));
  EXPECT_EQ(Shown::Picture(main, "spPassIcon"), "club_tan_img_60") << "the fourth chest is next";
  EXPECT_EQ(Shown::Picture(main, "clubImage"), "com_club_2");
  EXPECT_EQ(Shown::Picture(main, "rankLevelType"), "clubRankLvName_2");
  EXPECT_EQ(Shown::Picture(main, "clubIcon"), "club_icon_23");

  Tap("BtnChange");
  EXPECT_EQ(Shown::Picture(game.Find("UIClubCreate"), "spBadge"), "club_icon_23");
  Tap("UIClubCreate/BtnClose");
  EXPECT_TRUE(game.Sees("nChat"));
  EXPECT_FALSE(game.Sees("nLevelTip"));
  Tap("Tab2");
  EXPECT_FALSE(game.Sees("nChat"));
  ExpectMembers();

  Tap("BtnPass");
  EXPECT_EQ(Shown::Fill(game.Find("UIClubPassLevel"), "spSelfPro"), 51) << "halfway from the third step to the fourth";
  EXPECT_EQ(Text("UIClubPassLevel/lClubPro"), FormatText("{0}/20000", all));
  EXPECT_EQ(Text("lSelfPoint"), "450");
  EXPECT_FALSE(game.Sees("UIClubPassLevel/nDetails"));
  const Node& steps = game.Find("nPassItem");
  EXPECT_EQ(Read(steps, {"lProgress", "Goods0"}),
            (Strings{"0 300M", "100 450M", "300 600M", "600 1B", "1000 2B", "2000 5B"}));
  for (int i = 0; i < steps.ChildCount(); ++i) {
    EXPECT_EQ(Shown::Is(*steps.Child(i), "Current"), i == 2);
    EXPECT_EQ(Shown::Picture(*steps.Child(i), "IconBox"), "club_tan_img_" + std::to_string(57 + i));
  }
  Tap("UIClubPassLevel/BtnClose");

  Tap("BtnClubLv");
  EXPECT_EQ(Text("UIClubLevel/clubName"), "Night Owls");
  EXPECT_EQ(Text("UIClubLevel/clubPeople"), ": 15/18");
  EXPECT_EQ(Text("UIClubLevel/clubLevel"), "3");
  EXPECT_EQ(Text("UIClubLevel/lClubPro"), "450/3000");
  EXPECT_EQ(Shown::Fill(game.Find("UIClubLevel"), "spClubPro"), 15);
  const auto levels = Shown::Rows(game.Find("UIClubLevel/Rows"));
  ASSERT_EQ(levels.size(), 7U);
  EXPECT_EQ(Shown::Words(*levels.front(), "lLevel"), "4");
  EXPECT_EQ(Shown::Words(*levels.back(), "lLevel"), "10");
  std::set<std::string> signs;
  for (const Node* const level : levels) signs.insert(Shown::Picture(*level, "clubIcon"));
  EXPECT_EQ(signs.size(), 7U) << "each level has its own badge";
  Tap("UIClubLevel/BtnClose");

  Tap("BtnMenu");
  game.TapAt({20, 20});  // a press beside the menu closes the menu
  game.Gone("UIClubMenu");
  Tap("BtnMenu");
  Tap("UIClubMenu/Rule");
  EXPECT_FALSE(game.Sees("UIClubMenu"));
  const Node& rules = game.Find("UIClubRule/GameObject");
  const auto page = [&rules] {
    Strings pages;
    for (const Node* const each : rules.Children())
      if (each->Active() && each->name.starts_with("Rule")) pages.push_back(each->name);
    return pages;
  };
  const Strings first = page();
  EXPECT_EQ(first.size(), 1U);
  Tap("UIClubRule/Left");
  EXPECT_EQ(page().size(), 1U);
  EXPECT_NE(page(), first);
  Tap("UIClubRule/Right");
  EXPECT_EQ(page(), first);
  Tap("UIClubRule/Back");

  Changes points(game, "UIClubMain/Pass");
  Happens("club points 50\n");
  EXPECT_EQ(points.ReadNew(), FormatText("lClubPro: {0}/20000 -> {1}/20000\n"
                                         "spSelfPro: 75% -> 83%\n"
                                         "lSelfPro: 450/600 -> 500/600\n",
                                         all, all + 50));
}

TEST_F(ClubPages, ShowTheLeaguesRanking) {
  Open("club 2 0\nclub points 450\n");  // the player's club is in the second tier
  Tap("btn_clubrank", 1.5);
  const Node& page = game.Find("UIClubRankMain");
  EXPECT_EQ(Shown::Picture(page, "lvImg"), "com_club_2");
  EXPECT_FALSE(game.Sees("btn_history")) << "no season is over yet";
  EXPECT_FALSE(game.Sees("UIClubRankMain/memberRank")) << "the ranking of clubs opens first";
  const auto& clubs = Clubs::Model().LeagueRankMsg->rankList;
  Strings expected;
  for (std::size_t i = 0; i < clubs.size(); ++i) {
    const LeagueRankInfo& club = *clubs[i];
    const char* const diamonds = i == 0 ? "40" : i < 3 ? "20" : i < 10 ? "10" : "";
    if (i == 3) expected.emplace_back("MOVING UP");
    if (i == 12) expected.emplace_back("MOVING DOWN");
    expected.push_back(FormatText("{0} {1} :{2}/{3} {4} {5}", i < 3 ? "" : std::to_string(i + 1), *club.name,
                                  *club.online, *club.total, LeagueRows::Score(club.score), diamonds));
    if (i > 0) EXPECT_LE(club.score, clubs[i - 1]->score);
  }
  Strings told;
  for (const Node* const row : Shown::Rows(game.Find("leagueRows"))) {
    if (row->name == "UILeagueLine") {
      told.push_back(Shown::Words(*row, "up") + Shown::Words(*row, "down"));
      continue;
    }
    told.push_back(FormatText("{0} {1} {2} {3} {4}", Shown::Words(*row, "rankTv"), Shown::Words(*row, "name"),
                              Shown::Words(*row, "humanCount"), Shown::Words(*row, "tv_point"),
                              Shown::Words(*row, "awardContent")));
    EXPECT_EQ(Shown::Is(*row, "own"), Shown::Words(*row, "name") == "Night Owls");
    for (std::size_t medal = 1; medal <= 3; ++medal)
      EXPECT_EQ(Shown::Is(*row, "medal" + std::to_string(medal)), told.size() == medal);
  }
  EXPECT_EQ(told, expected);
  GameApp::Interface().GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType(106), 0);
  game.Wait(1);
  EXPECT_EQ(Shown::Rows(game.Find("leagueRows")).size(), told.size()) << "a second list replaces the first one";

  Tap("btn_member");
  auto members = Club().memList;
  std::ranges::stable_sort(members, std::greater(), [](const auto& each) { return *each->point; });
  const auto rows = Shown::Rows(game.Find("memberRows"));
  ASSERT_EQ(rows.size(), members.size());
  for (std::size_t i = 0; i < rows.size(); ++i) {
    const ClubMemberInfo& member = *members[i];
    const bool isLeader = member.roleID == 0;
    SCOPED_TRACE(*member.nickName);
    EXPECT_EQ(Shown::Words(*rows[i], "rankTv"), i < 3 ? "" : std::to_string(i + 1));
    EXPECT_EQ(Shown::Words(*rows[i], "nickName"), *member.nickName);
    EXPECT_EQ(Shown::Words(*rows[i], "lLevel"), "LV." + std::to_string(member.level));
    EXPECT_EQ(Shown::Words(*rows[i], "score"), GroupedText(*member.point));
    EXPECT_EQ(Shown::Words(*rows[i], "leader"), std::string(i > 0      ? ""
                                                            : isLeader ? "MVP/"
                                                                       : "MVP") +
                                                    (isLeader ? "Leader" : ""));
    EXPECT_EQ(Shown::Is(*rows[i], "own"), IsSelf(member.userID));
    if (!IsSelf(member.userID)) EXPECT_EQ(Shown::Picture(*rows[i], "spHead"), "head_" + *member.picUrl);
  }
  EXPECT_EQ(Read(game.Find("memberRank/reward"), {"rank", "Text"}), (Strings{"1 1,000M", "2-3 500M", "4-10 300M"}));

  Tap("btn_info");
  const Node& tiers = game.Find("UIClubRankLevelInfo/content");
  for (int tier = 1; tier <= 5; ++tier) {
    const Node& row = *tiers.Find("level_" + std::to_string(tier));
    EXPECT_EQ(Shown::Words(row, "content"), std::to_string(20 * tier));
    EXPECT_EQ(Shown::Is(row, "me"), tier == 2);
    EXPECT_EQ(Shown::Picture(row, "Badge"), "com_club_" + std::to_string(tier));
  }

  Tap("BtnRules");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRateStar);  // may open over the rules, but not push them back
  game.Wait(1);
  Tap("UIRateStar/BtnClose");
  Tap("UIClubRulePop/btn_close");
  EXPECT_FALSE(game.Sees("UIClubRulePop"));
}

TEST_F(ClubPages, ShowASeasonsResults) {
  Open("club 2 0\n");
  const std::string season = Text("leagueTime");
  Happens("club points 100000\n");
  EXPECT_EQ(Text("lSelfPro"), "100000/2000") << "all points, even beyond the last step";
  Happens("club season\n");
  game.Until("UIClubRankEnd");
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIClubRankEnd/Goods0")) << "the league tier is shown first";
  game.Wait(2);
  EXPECT_EQ(Text("UIClubRankEnd/title"), "PROMOTED!");
  EXPECT_EQ(Text("UIClubRankEnd/place"), "1ST PLACE");
  EXPECT_EQ(Text("UIClubRankEnd/Goods0/Info"), "40") << "diamonds";
  EXPECT_EQ(Text("UIClubRankEnd/Goods1/Info"), "X4") << "stamps";
  EXPECT_EQ(Shown::Picture(game.Find("UIClubRankEnd"), "Level"), "com_club_3");
  game.Tap("UIClubRankEnd/btn_collect");
  game.Until("UIStampChallenge", 20);  // the won stamps are shown before the next reward
  game.Wait(3);
  game.Tap("UIStampChallenge/CloseBtn");
  game.Until("UIClubRankMemberEnd");
  game.Wait(1);
  EXPECT_EQ(Text("UIClubRankMemberEnd/rank"), "1ST");
  EXPECT_EQ(Text("UIClubRankMemberEnd/coins"), "1,000,000,000");
  EXPECT_TRUE(game.Sees("UIClubRankMemberEnd/medal1"));
  game.Tap("UIClubRankMemberEnd/btn_collect");
  game.Until("UIClubPassReward");
  EXPECT_EQ(Shown::Picture(game.Find("UIClubPassReward"), "Box"), "club_tan_img_62");
  game.Until("UIAward");
  game.Wait(1);
  Tap("UIAward/BtnCollect", 3);

  EXPECT_EQ(Text("lSelfPro"), "0/100");
  EXPECT_EQ(Text("UIClubMain/clubLevel"), "10");
  Tap("BtnClubLv");
  EXPECT_TRUE(game.Sees("nLevelTip")) << "level 10 is the highest";
  EXPECT_FALSE(game.Sees("UIClubLevel"));
  EXPECT_THAT(Text("UIClubMain/lClubPro"), testing::EndsWith("/25000")) << "the goal in the third tier";
  EXPECT_EQ(Text("leagueTime"), "S" + std::to_string(std::stoi(season.substr(1)) + 1));
  Tap("btn_clubrank", 1.5);
  Tap("btn_history", 1);
  const LeagueHistoryInfo& past = *Club().historyList.front();
  const Node& row = *Shown::Rows(game.Find("UIClubRankHistory/Rows")).front();
  EXPECT_EQ(Text("bestRank"), "1");
  EXPECT_EQ(Text("bestScore"), LeagueRows::Score(past.point));
  EXPECT_EQ(Shown::Picture(game.Find("UIClubRankHistory"), "leagueLevel"), "com_club_2");
  EXPECT_EQ(Shown::Picture(row, "levelIcon"), "com_club_2");
  EXPECT_EQ(Shown::Words(row, "saijiTime"), season);
  EXPECT_EQ(Shown::Words(row, "tv_rank"), "Rank:1");
  EXPECT_EQ(Shown::Words(row, "tv_score"), LeagueRows::Score(past.point));
  EXPECT_EQ(Shown::Words(row, "tv_mvp"), "MVP/Leader");
  EXPECT_EQ(Shown::Words(row, "score"), "100K");
  EXPECT_EQ(Shown::Words(row, "nickName"), "Guest");
  Tap("UIClubRankHistory/btn_history", 1);
  const auto members = Shown::Rows(game.Find("UIClubRankHistoryMember/Rows"));
  EXPECT_EQ(members.size(), Club().memList.size());
  EXPECT_EQ(Shown::Words(*members.front(), "nickName"), "Guest");
  EXPECT_EQ(Shown::Words(*members.front(), "score"), "100K") << "as it was at the season's end";
  EXPECT_TRUE(Shown::Is(*members.front(), "medal1"));
  EXPECT_EQ(Shown::Words(*members.back(), "rankTv"), std::to_string(members.size()));
}

// The player's club has only four members, and is therefore the last one of its tier.
TEST_F(ClubPages, ShowADemotion) {
  Open("club 11 0\nclub season\n");
  game.Until("UIClubRankEnd");
  game.Wait(1);
  EXPECT_EQ(Text("UIClubRankEnd/title"), "DEMOTED");
  EXPECT_EQ(Text("UIClubRankEnd/place"), "");
  EXPECT_EQ(Text("UIClubRankEnd/btn_collect"), "OK");
  EXPECT_EQ(Shown::Picture(game.Find("UIClubRankEnd"), "Level"), "com_club_1");
  game.Tap("UIClubRankEnd/btn_collect");
  game.Until("UIClubPassReward");
  EXPECT_FALSE(game.Sees("UIClubRankMemberEnd")) << "the player had no points";
  EXPECT_EQ(Shown::Picture(game.Find("UIClubPassReward"), "Box"), "club_tan_img_57");
}

// The form shows the player's choices when it is opened again, and the club's pages show them, too.
TEST_F(ClubPages, ShowAClubAsItWasFounded) {
  const auto form = [this] {
    const auto typed = [this](const char* field) { return game.Find(field).Get<InputField>()->GetText(); };
    std::string told = typed("InputName") + ", " + typed("InputDetails") + ", " + Text("lLocation") + ", " +
                       Text("lNeedLv") + ", " + Text("lNeedVip");
    for (const char* const options : {"ToggleState", "ToggleKickDay", "ToggleAuth"})
      for (const Node* const option : game.Find(options).Children())
        if (option->Get<Image>()->sprite->name == "btn_purple") told += ", " + option->GetBelow<::Text>()->GetText();
    return told + ", " + Shown::Picture(game.Find("UIClubCreate"), "spBadge");
  };
  const auto badge = [this](std::size_t place) {
    Tap("BtnBadge");
    const Node& chosen = *Shown::Rows(game.Find("UIClubChoiceBadge/Rows"))[place];
    EXPECT_EQ(Shown::Picture(chosen, "Badge"), "club_icon_" + std::to_string(place + 1));
    game.TapAt(Input::WorldToScreen(chosen.WorldRect().Center()));
    Tap("UIClubChoiceBadge/Change");
  };
  Open("", "UIClubInit");
  Tap("BtnCreate");
  EXPECT_EQ(form(), ", , United States, 18, None, Everybody, 14 days, Yes, club_icon_1");
  game.Type("InputName", "Testers");
  game.Type("InputDetails", "We try all");
  Tap("BtnLimitLv");
  Tap("UIClubChoiceLv/50");
  Tap("UIClubChoiceLv/2");
  Tap("UIClubChoiceLv/Change");
  EXPECT_EQ(Text("lNeedLv") + " " + Text("lNeedVip"), "50 VIP 2");
  Tap("BtnUpLv");
  Tap("BtnDownVipLv");
  Tap("ToggleKickDay/1");
  Tap("ToggleAuth/1");
  badge(4);
  const std::string founded = "Testers, We try all, United States, 20, VIP 3, Everybody, 30 days, No, club_icon_5";
  EXPECT_EQ(form(), founded);
  Tap("UIClubCreate/BtnCreate", 1.5);
  EXPECT_EQ(Text("clubName"), "Testers");
  EXPECT_EQ(Text("clubSign"), "We try all");
  EXPECT_EQ(Text("clubPeople"), ": 1/14");
  EXPECT_TRUE(game.Sees("UIClubMain/nNothing")) << "nobody has written yet";
  EXPECT_EQ(Shown::Picture(game.Find("UIClubMain"), "clubIcon"), "club_icon_5");
  EXPECT_EQ(*Club().limitLevel, 20);
  EXPECT_EQ(*Club().limitVip, 3);
  EXPECT_EQ(*Club().kickDay, 30);

  Tap("BtnChange");
  EXPECT_EQ(form(), founded);
  game.Type("InputName", "Testers II");
  Tap("BtnLocation");
  Tap("UIClubChoiceLocation/BtnItem");
  const Node& countries = game.Find("UIClubChoiceLocation/Rows");
  EXPECT_EQ(Marked(countries, "nSpSelcet"), 1);
  const auto chosen =
      std::ranges::find_if(countries.Children(), [](const Node* row) { return Shown::Is(*row, "nSpSelcet"); });
  const std::string country = Shown::Words(**chosen, "lName");
  Tap("UIClubChoiceLocation/closeBtn");
  Tap("BtnLocation");
  game.TapAt({20, 780});  // beside the list
  game.Gone("UIClubChoiceLocation");
  Tap("BtnDownLv");
  Tap("ToggleState/1");
  const std::string changed = form();
  EXPECT_THAT(changed, testing::StartsWith("Testers II, We try all, " + country + ", "));
  EXPECT_THAT(changed, testing::EndsWith(", 50, VIP 3, By invitation, 30 days, No, club_icon_5"));
  Tap("UIClubCreate/BtnChange", 1.5);
  EXPECT_EQ(Text("clubName"), "Testers II");
  Tap("BtnChange");
  EXPECT_EQ(form(), changed);
}

TEST_F(ClubPages, OfferClubsWithFreePlaces) {
  level = 60;
  Open("", "UIClubInit");
  const auto rows = Shown::Rows(game.Find("ScrollRecommend/Content"));
  for (const Node* const row : rows) {
    const std::string members = Shown::Words(*row, "peopleNum");  // such as ": 21/26"
    const std::size_t slash = members.find('/');
    EXPECT_EQ(row->FindDeep("joinButton")->Get<Button>()->Usable(),
              members.substr(2, slash - 2) != members.substr(slash + 1))
        << members;
  }
  EXPECT_EQ(Read(game.Find("ScrollRecommend/Content"), {"clubName", "peopleNum", "levelNum"}).front(),
            "Old Masters : 21/26 Req  : LV 100  VIP 3")
      << "the highest level comes first";
  EXPECT_EQ(Shown::Picture(*rows.front(), "clubIcon"), "club_icon_28");
  for (std::size_t i = 0; i < rows.size(); ++i)
    EXPECT_EQ(Shown::Picture(*rows[i], "clubImage"),
              "com_club_" + std::to_string(Clubs::Model().ClubInfo->recomList[i]->leagueLv));
  EXPECT_EQ(Read(game.Find("ScrollRecommend/Content"), {"clubName"}),
            (Strings{"Old Masters", "Crown Jewels", "Wild Reels", "Fire Dragons", "Lucky Lions", "Night Owls",
                     "Golden Clovers", "Big Bears", "Seven Seas", "Star Pilots", "Moonlight", "Cherry Pickers"}))
      << "then those with more members";

  game.Type("InputID", "lion");
  Tap("BtnSearch", 1);
  EXPECT_EQ(Text("nSearchResult/clubName"), "Lucky Lions");
  EXPECT_TRUE(
      game.Find("nSearchResult").WorldRect().Contains(game.Find("nSearchResult/clubName").WorldRect().Center()));
  game.Type("InputID", "nobody");
  Tap("BtnSearch", 1);
  EXPECT_TRUE(game.Sees("nNothing"));
  EXPECT_FALSE(game.Sees("nSearchResult/clubName"));
  game.Type("InputID", "owl");
  Tap("BtnSearch", 1);
  EXPECT_FALSE(game.Sees("nNothing"));

  Happens("club invitation 9\n");
  EXPECT_EQ(Text("Tab2/RedNum"), "2");
  Tap("Tab2");
  EXPECT_EQ(Read(game.Find("ScrollInvation/Content"), {"clubName", "peopleNum", "levelNum", "clubSign"}),
            (Strings{"Night Owls : 14/18 Req  : LV 18  VIP 0 We spin when others sleep",
                     "Big Bears : 15/16 Req  : LV 18  VIP 0 Slow, but strong"}));
  Tap("disAgreeButton", 1);
  EXPECT_EQ(Read(game.Find("ScrollInvation/Content"), {"clubName"}), Strings{"Big Bears"});
  Tap("agreeButton", 1.5);
  EXPECT_EQ(Text("UIClubMain/clubName"), "Big Bears");
  EXPECT_EQ(Text("clubPeople"), ": 16/16");
  EXPECT_FALSE(game.Sees("BtnChange")) << "only the leader can change the club";
  Tap("BtnInvite");
  EXPECT_THAT(Text("UIClubTip/lContent"), testing::HasSubstr("already full"));
  EXPECT_FALSE(game.Sees("UIClubTip/BtnCancel"));
  EXPECT_NEAR(game.Find("UIClubTip/BtnSure").WorldRect().Center().x, game.Find("UIClubTip").WorldRect().Center().x, 1);
}

TEST_F(ClubPages, JoinTheClubWhoseButtonIsPressed) {
  level = 60;
  Open("", "UIClubInit");
  const Rect list = game.Find("ScrollRecommend").WorldRect();
  std::string club, members;
  Vec2 button;
  // Finds the last visible club that accepts the player.
  for (const Node* const row : Shown::Rows(game.Find("ScrollRecommend/Content"))) {
    const Node& join = *row->FindDeep("joinButton");
    const bool acceptsPlayer = Shown::Words(*row, "levelNum") == "Req  : LV 18  VIP 0";
    if (!acceptsPlayer || !join.Get<Button>()->Usable() || !list.Contains(join.WorldRect().Center())) continue;
    club = Shown::Words(*row, "clubName"), members = Shown::Words(*row, "peopleNum");
    button = Input::WorldToScreen(join.WorldRect().Center());
  }
  game.TapAt(button);
  game.Until("UIClubMain");
  game.Wait(1);
  EXPECT_EQ(Text("UIClubMain/clubName"), club);
  const std::size_t slash = members.find('/');
  EXPECT_EQ(Text("clubPeople"), FormatText(": {0}", std::stoi(members.substr(2)) + 1) + members.substr(slash))
      << "including the player";
  Tap("Tab2");
  ExpectMembers();
}

// The menu of a club's member, opened by the club's leader. The member is in the second row.
struct MemberMenu : ClubPages {
  void OpenMembers() {
    Open("club 1 0\n");
    Tap("Tab2");
  }
  const Node& Member() const { return *Shown::Rows(game.Find("ScrollMember/Content")).at(1); }
  std::string Name() const { return Shown::Words(Member(), "lName"); }
  void Choose(const std::string& what) {
    game.TapAt(Input::WorldToScreen(Member().WorldRect().Center()));
    game.Until("UIClubMemberMenu");
    game.Wait(0.7);
    Tap(what, 1);
  }
};

TEST_F(MemberMenu, AppointsAndDismissesAnAdmin) {
  OpenMembers();
  const std::string name = Name();
  const struct {
    const char *button, *question, *role;
  } steps[] = {{"BtnAppointAdmin", "Are you sure promote", "Admin"}, {"BtnRemoveAdmin", "Are you sure demote", ""}};
  for (const auto& step : steps) {
    Choose(step.button);
    EXPECT_EQ(Text("UIClubPromoteTip/lTitle"), step.question);
    EXPECT_EQ(Text("UIClubPromoteTip/lName"), name);
    EXPECT_EQ(Text("UIClubPromoteTip/lPointNum"), Shown::Words(Member(), "lPointNum"));
    EXPECT_EQ("LV." + Text("UIClubPromoteTip/lLevel"), Shown::Words(Member(), "lLevel"));
    EXPECT_EQ(Shown::Picture(game.Find("UIClubPromoteTip"), "vipImage"),
              std::to_string(Clubs::Model().ClubSelectMemberInfo->vipLv));
    Tap("UIClubPromoteTip/BtnSure", 1);
    EXPECT_EQ(Shown::Words(Member(), "Role1"), step.role);
  }
}

TEST_F(MemberMenu, OpensTheMembersProfile) {
  OpenMembers();
  const std::string name = Name();
  Choose("BtnView");
  game.Until("UILobbyUserInfo");
  game.Wait(1);
  EXPECT_EQ(Text("UILobbyUserInfo/NameText"), name);
  EXPECT_EQ(Shown::Picture(game.Find("UILobbyUserInfo/UserVip"), "spVip"),
            std::to_string(Clubs::Model().ClubSelectMemberInfo->vipLv));
}

TEST_F(MemberMenu, RemovesTheMember) {
  OpenMembers();
  const std::string name = Name();
  Choose("BtnRemove");
  EXPECT_NE(Name(), name);
  EXPECT_EQ(Text("clubPeople"), ": 16/20");
  ExpectMembers();
}

TEST_F(MemberMenu, RemovesNobodyInTheSeasonsLastThreeDays) {
  constexpr std::int64_t kHalfADay = kDayMillis / 2;
  Time::SetWallMillis(Time::WallMillis() + kHalfADay);  // it is Friday now, and the season ends on Sunday
  OpenMembers();
  const std::string name = Name();
  Choose("BtnRemove");
  EXPECT_EQ(Name(), name);
  EXPECT_EQ(Text("clubPeople"), ": 17/20");
}

TEST_F(ClubPages, InvitePlayersWithoutAClub) {
  Open("club 1 0\n");
  Tap("BtnInvite");
  game.Type("InputPlayerID", "900003");
  for (const bool isMember : {false, true}) {
    Tap("UIClubInviteFriends/BtnSearch", 1);
    EXPECT_EQ(Text("UIClubInviteFriends/lName"), "Dario");
    EXPECT_NE(game.Sees("UIClubInviteFriends/lState1"), game.Sees("UIClubInviteFriends/lState2"));
    EXPECT_EQ(game.Sees("nNoClub"), !isMember);
    EXPECT_EQ(game.Sees("nHasClub"), isMember);
    EXPECT_EQ(game.Sees("UIClubInviteFriends/BtnInvite"), !isMember);
    if (!isMember) Tap("UIClubInviteFriends/BtnInvite", 6);
  }
  EXPECT_EQ(Text("UIClubInviteFriends/lClubName"), "Lucky Lions");
}

TEST_F(ClubPages, ShowMessagesRequestsAndGifts) {
  Open("club 1\nstamp book 1\n");
  const auto last = [this]() -> const Node& { return *Shown::Rows(game.Find("ScrollChat/Content")).back(); };
  const auto kinds = [this] {  // how many texts, emojis, requests for coins and requests for stamps the chat shows
    std::string counts;
    for (const char* const kind : {"0", "1", "2", "3"})
      counts +=
          std::to_string(std::ranges::count_if(Shown::Rows(game.Find("ScrollChat/Content")), [&](const Node* row) {
            return Shown::Is(*row, std::string("UIClubChatItemType") + kind);
          }));
    return counts;
  };
  EXPECT_EQ(kinds(), "5111");
  EXPECT_FALSE(game.Sees("UIClubMain/nNothing"));
  const Rect chat = game.Find("ScrollChat").WorldRect();
  EXPECT_TRUE(chat.Contains(last().WorldRect().Center())) << "the latest message is visible";
  game.Type("InputChatMsg", "Hi all");
  Tap("BtnSend", 1);
  EXPECT_EQ(Shown::Words(last(), "lText"), "Hi all");
  EXPECT_EQ(Shown::Words(last(), "lName"), "Guest");
  EXPECT_TRUE(Shown::Is(last(), "BgOwn"));
  EXPECT_EQ(game.Find("InputChatMsg").Get<InputField>()->GetText(), "");
  Tap("BtnEmoji");
  Tap("Emoji5", 1);
  EXPECT_EQ(Shown::Picture(last(), "spEmoji"), "biaoqing_icon_5");
  EXPECT_GT(last().FindDeep("spEmoji")->WorldRect().Center().x, last().WorldRect().Center().x)
      << "the player's own messages are on the right";
  const struct {
    const char *button, *name, *kinds;
  } sorts[] = {{"BtnSortRequest", "REQUEST", "0011"}, {"BtnSortChat", "CHAT", "7200"}};
  for (const auto& sort : sorts) {
    Tap("BtnSort");
    Tap(sort.button);
    EXPECT_EQ(Text("lSortSelect"), sort.name);
    // The digits of `sort.kinds` are numbers of messages: "7200" means 7 texts and 2 emojis.
    EXPECT_EQ(kinds(), sort.kinds);
    Strings writers;
    for (const auto& chat : Clubs::Model().GetChatRecordList(EnumClubChatSort::All))
      if ((chat->type == ClubChatType::Request) == (sort.name == std::string("REQUEST")))
        writers.push_back(*chat->nickName);
    const auto rows = Shown::Rows(game.Find("ScrollChat/Content"));  // the list only has rows for the latest messages
    for (std::size_t i = 1; i <= rows.size(); ++i)
      EXPECT_EQ(rows[rows.size() - i]->Find("lName")->Get<::Text>()->GetText(), writers[writers.size() - i]);
  }
  Tap("BtnSort");
  Tap("BtnSortRequest");

  EXPECT_FALSE(game.Sees("UIClubChatItemType2/spFinish"));
  Tap("UIClubChatItemType2/BtnHelp", 1);
  EXPECT_EQ(Text("pbHelpTip(Clone)"), "+1");
  game.Gone("pbHelpTip(Clone)", 3);
  EXPECT_TRUE(game.Sees("UIClubChatItemType2/spFinish"));
  EXPECT_EQ(Text("UIClubChatItemType2/lProgress"), "1/5");
  EXPECT_FALSE(game.Sees("UIClubChatItemType2/BtnHelp")) << "help can be given once";
  Tap("BtnRequest");
  Tap("BtnStamp", 1);
  const Strings books = Read(game.Find("UIClubStamp/Rows"), {"lLevel", "lCoinNum"});
  EXPECT_EQ(Strings(books.begin(), books.begin() + 3), (Strings{"1/9 500M", "8/9 600M", "1/9 700M"}))
      << "shiny stamps can't be requested, and don't count as missing";
  EXPECT_EQ(Shown::Rows(game.Find("UIClubStamp/Rows"))[1]->FindDeep("Tiles")->ChildCount(), 1);
  EXPECT_FALSE(game.Find("UIClubStamp/BtnSure").Get<Button>()->Usable());
  const Node& tiles = game.Find("UIClubStamp/Tiles");
  for (const auto& [place, part] : {std::pair(3, "Name"), {6, "Needs"}}) {  // a press on any part of a stamp selects it
    game.TapAt(Input::WorldToScreen(FindElement(*tiles.Child(place), part)->WorldRect().Center()));
    game.Wait(0.5);
    EXPECT_TRUE(Shown::Is(*tiles.Child(place), "nSelect")) << part;
  }
  for (const int place : {0, 2}) {
    game.TapAt(Input::WorldToScreen(tiles.Child(place)->WorldRect().Center()));
    game.Wait(0.5);
    EXPECT_TRUE(Shown::Is(*tiles.Child(place), "nSelect"));
    EXPECT_EQ(Marked(tiles, "nSelect"), 1);
  }
  EXPECT_EQ(Marked(tiles, "Needs"), 2) << "royal stamps";
  EXPECT_EQ(Shown::Words(*tiles.Child(6), "Needs"), "VIP 2");
  Tap("UIClubStamp/BtnSure", 1);
  EXPECT_EQ(Shown::Words(last(), "lStampName"), Shown::Words(last(), "nIcon"));
  EXPECT_FALSE(Shown::Is(last(), "BtnHelp")) << "it is the player's own request";
  EXPECT_FALSE(last().FindDeep("BtnCollect")->Get<Button>()->Usable()) << "nobody has given it yet";
  for (int time = 0; time < 4; ++time) {
    Tap("BtnRequest", 0.5);
    EXPECT_EQ(game.Find("BtnCoin").Get<CanvasGroup>()->alpha < 1, time == 3)
        << "coins can be requested three times a day";
    Tap("BtnCoin", 0.5);
  }
  EXPECT_EQ(Refused(PlatEvent::SYNC_CLUB_CHAT), 1U);
  EXPECT_EQ(kinds(), "0042");
  Tap("UIClubMain/BtnClose");
  game.Tap("Club/BtnItem");
  game.Until("UIClubMain");
  Tap("BtnRequest");
  EXPECT_LT(game.Find("BtnCoin").Get<CanvasGroup>()->alpha, 1) << "also after the page is reopened";
}

}  // namespace
