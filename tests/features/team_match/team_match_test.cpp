#include "api/activities.h"
#include "api/game_app.h"
#include "api/user.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/mail/mail_model.h"
#include "game_fixture.h"
#include "gateway/features/calendar.h"
#include "gateway/player.h"
#include "protocol/Mail.msg.h"
#include "shown.h"
#include "spin_once.h"

namespace {

struct TeamMatch : GameFixture {
  TeamMatch() { game.balance.isExact = game.numbers.countsCoins = true; }
  void Enter(const std::string& events, int level = 12) {
    Player::newcomer.level = level;
    Player::newcomer.clientSt |= 0xf << 16;  // marks the guides for gems as seen, so that they don't open
    EnterAMachine("activity 14\n" + events);
  }
  static void Wish(const std::string& wish) { TriggerEvents(wish); }
};

constexpr std::int64_t kPool = 1'000'000;

TEST_F(TeamMatch, KeepsItsEndHoweverLongThePlayerPlays) {
  const auto end = [] { return GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::GroupRank); };
  Enter("");
  const std::int64_t told = end();
  game.Wait(120);
  EXPECT_EQ(end(), told);
}

TEST_F(TeamMatch, ItsTimeGoesOnDuringATableWideGame) {
  Enter("");
  // Waits for the tab with the match. When a machine opens, another tab is selected for a moment.
  game.Wait(3);
  Time::SetScale(0);  // stops the game's time, as a table-wide game does
  const std::string before = game.Text("UIThemeGroupRank/lLeftTime");
  game.Wait(2);
  EXPECT_NE(game.Text("UIThemeGroupRank/lLeftTime"), before);
  Time::SetScale(1);
}

TEST_F(TeamMatch, TheThirdPlaceIsPaidAndTheNextMatchFollows) {
  Enter("");
  SpinOnce(game);
  EXPECT_TRUE(game.Sees("UIBottomNormalNode/Row0")) << "the first spin joins the match";
  const std::int64_t before = Coins();
  // Waits until the match's list of players closes. The tap on BtnOpen opens this list again.
  game.Wait(10);
  Wish("match over 3 3\n");
  game.Tap("UIThemeGroupRank/BtnOpen");
  game.Wait(0.5);
  game.Until([this] { return game.Text("lState") == "Counting the points"; }, 10);
  game.Until("UIThemeGroupRankEnd", 30);
  EXPECT_EQ(game.Text("tv_rank"), "3");
  EXPECT_EQ(game.Text("UIThemeGroupRankEnd/score"), "150,000,000");
  EXPECT_EQ(Coins(), before + kPool * 15 / 100);
  game.Wait(0.5);
  game.Tap("btn_collect");
  game.Gone("UIThemeGroupRankEnd");
  EXPECT_EQ(game.Text("lState"), "The next match begins soon");
  Changes list(game, "UIThemeGroupRank");
  game.Wait(200);
  EXPECT_THAT(list.ReadNew(), testing::HasSubstr("lState: The next match begins soon -> Spin to win a share!\n"));
  EXPECT_FALSE(game.Sees("UIBottomNormalNode/Row0"));
  game.Expect("lHint", "Spin once to join the match.");
  EXPECT_EQ(Coins(), before + kPool * 15 / 100);
}

TEST_F(TeamMatch, ItsListShowsTheSharesOfThePool) {
  Enter("");
  game.Tap("UIThemeGroupRank/BtnOpen");
  game.Wait(0.5);
  const auto expectRows = [this](const std::string& rows, int first, int count, int own) {
    constexpr const char* kShares[] = {"400M", "250M", "150M"};
    double last = 1e9;
    for (int i = 0; i < count; ++i) {
      const bool isBest = rows == "Top";
      const Node& row = game.Find((isBest ? "UITop_Normal/" : "UIBottomNormalNode/") + rows + std::to_string(i));
      const int place = first + i;
      EXPECT_EQ(Shown::Words(row, "rank"), isBest ? "" : std::to_string(place)) << "the first three have medals";
      EXPECT_EQ(Shown::Is(row, "own"), place == own);
      if (isBest) EXPECT_EQ(Shown::Words(row, "share/Text"), kShares[place - 1]);
      std::string points = Shown::Words(row, "points");
      std::erase(points, ',');
      EXPECT_LE(std::stod(points), last) << place;
      last = std::stod(points);
    }
  };
  EXPECT_EQ(game.Text("playCounts"), "10 PLAYERS");
  EXPECT_TRUE(game.Sees("lHint"));
  EXPECT_EQ(game.Text("lScore"), "1B");
  game.Tap("btn_info");
  ExpectOpened("UIThemeGroupRankInfo");
  SpinOnce(game);
  EXPECT_TRUE(game.Sees("UIThemeGroupRank/List"));
  for (const auto& [place, first] : {std::pair(1, 1), {3, 1}, {5, 3}, {7, 5}, {9, 6}}) {
    Wish("match over 60 " + std::to_string(place) + "\n");
    game.Wait(2);
    EXPECT_EQ(game.Text("UIThemeGroupRank/playCounts"), "10 PLAYERS");
    expectRows("Top", 1, 3, place);
    expectRows("Row", first, 5, place);
  }
}

// A match only starts if it can still be finished on the same day.
TEST_F(TeamMatch, ItsLabelDisappearsAfterTheLastMatchOfTheDay) {
  constexpr std::int64_t kWednesday = 20'810;
  Calendar::hasHolidays = true;
  Time::SetWallMillis(Calendar::Begin(kWednesday + 1) - 25 * kMinuteMillis);
  Player::newcomer.level = 12;
  Player::newcomer.clientSt |= 0xf << 16;
  EnterAMachine("age 1\n");  // on an account's first day, there are no events
  // Waits for the tab with the match. When a machine opens, another tab is selected for a moment.
  game.Wait(3);
  EXPECT_TRUE(game.Sees("UIThemeGroupRank"));
  game.Wait(19 * 60);
  EXPECT_TRUE(game.Sees("UIThemeGroupRank"));
  game.Wait(3 * 60);
  EXPECT_FALSE(game.Sees("UIThemeGroupRank"));
  SpinOnce(game);
  EXPECT_FALSE(game.Sees("UIThemeGroupRank"));
}

// The pyramid is another event at the same time. The match's result must still appear.
TEST_F(TeamMatch, ItsEndIsShownBesideAPyramid) {
  Enter("activity 15\n", 30);
  SpinOnce(game);
  const std::int64_t before = Coins();
  Wish("match over 3 1\n");
  game.Until("UIThemeGroupRankEnd", 30);
  EXPECT_EQ(Coins(), before + kPool * 40 / 100);
}

TEST_F(TeamMatch, AShareComesByMailAfterLeavingTheMachine) {
  Enter("");
  SpinOnce(game);
  const std::int64_t before = Coins();
  Wish("match over 3 1\n");
  game.Wait(2);
  game.Tap("BtnMenu");
  game.Wait(0.5);
  game.Tap("UITop_Menu/Lobby");
  game.Until("GameEntry_1000", 30);
  game.Wait(220);
  EXPECT_EQ(Coins(), before);
  // the prize is in mail 2, because mail 1 welcomes new players
  const auto* const mail = GameApp::Interface().GetModel<MailModel>()->Mails.Find(2);
  ASSERT_TRUE(mail);
  EXPECT_EQ((*mail)->packages.at(0)->num, kPool * 40 / 100);
}

// The share is paid while the reels turn, and the player leaves.
TEST_F(TeamMatch, AShareIsShownInTheLobbyAfterLeavingTheMachine) {
  Enter("");
  SpinOnce(game);
  Wish("match over 1 1\n");
  game.Wait(10.5);
  game.Tap("ButtonSpin");
  game.Wait(0.1);
  const std::int64_t before = Coins();
  game.Until([&] { return Coins() == before + kPool * 40 / 100; }, 4);
  game.Tap("BtnMenu");
  game.Tap("UITop_Menu/Exit");
  game.Until("UIThemeGroupRankEnd", 30);
  game.Expect("UIThemeGroupRankEnd/score", "400,000,000");
  game.Wait(0.5);
  const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
  const std::int64_t shown = user->VisibleGold();
  game.Tap("btn_collect");
  game.Gone("UIThemeGroupRankEnd");
  EXPECT_EQ(user->VisibleGold(), shown + kPool * 40 / 100);
}

TEST_F(TeamMatch, AShareUnseenAtLogoutIsShownAtTheNextLogin) {
  Enter("");
  SpinOnce(game);
  const std::int64_t before = Coins();
  Wish("match over 3 1\n");
  game.Wait(2);
  LogOut();
  Time::SetWallMillis(Time::WallMillis() + kMinuteMillis);
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "TEAM MATCH");
  EXPECT_EQ(Coins(), before + kPool * 40 / 100);
}

}  // namespace
