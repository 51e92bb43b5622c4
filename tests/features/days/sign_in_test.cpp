#include "api/sign_in.h"

#include "api/game_app.h"
#include "api/machine.h"
#include "api/plat.h"
#include "api/user.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/days/sign_in_events.h"
#include "features/days/sign_rules.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "heard.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/popup/unseen_rewards.h"

namespace {

TEST(SignRules, TellTheLatestDayAndHowFarTheNextChestIs) {
  for (const auto& [bits, day] : {std::pair{0, -1}, {1, -1}, {2, 0}, {10, 2}, {254, 6}, {-1, 6}})
    EXPECT_EQ(SignRules::LastDay(bits), day) << bits;
  const std::vector<int> chests = {5, 15, 30};
  for (const auto& [signIns, rate] : {std::pair{0, 0.F}, {5, 1 / 3.F}, {10, 0.5F}, {30, 1.F}, {31, 1.F}})
    EXPECT_FLOAT_EQ(SignRules::ReturnRate(chests, signIns), rate) << signIns;
  EXPECT_EQ(SignRules::ReturnRate({}, 3), 0);
}

struct SignIn : GameFixture {
  void LogIn(const std::string& events) {
    TriggerEvents(events);
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
  }
  void CloseWhenItCan(const std::string& panel) {
    game.Until([&] {
      const std::string close = panel + "/CloseBtn";  // the button may be missing, as the panel may be closing already
      if (game.Sees(close) && game.Find(close).Get<Button>()->Usable()) game.Tap(close);
      return !game.Sees(panel);
    });
  }
  // Returns the numbers of the tiles ("Day1", "Chest1" ...) that show `mark`.
  std::string Marked(const std::string& tile, const std::string& mark) const {
    std::string marked;
    for (char number = '1'; number <= '7'; ++number)
      if (game.Sees(tile + number + "/" + mark)) marked += number;
    return marked;
  }
  std::string RewardsIn(const std::string& place) const {
    std::string rewards;
    for (const Node* const reward : game.Find(place).Children())
      if (const Node* const count = reward->Find("Count")) rewards += count->Get<Text>()->GetText() + " ";
    return rewards;
  }
  void ComeBackTomorrow() {
    LogOut();
    Time::SetWallMillis(Time::WallMillis() + kDayMillis);
    game.Tap("BtnLater");
  }
  static constexpr std::int64_t kCoinsBefore = 1'000'000;
};

TEST_F(SignIn, ADayOfTheCalendarAlsoOpensItsChest) {
  const ExpectSounds all{"sign_alarm", "sign_finsh", "sign_hit"};
  LogIn("age 8\nsigned 6 4\n");
  game.Until("UISigned_Normal");
  EXPECT_EQ(game.Text("ProcTxt"), "4/30");
  game.Wait(0.1);
  Changes calendar(game, "UISigned_Normal");
  game.Until("UIAward");
  EXPECT_EQ(Coins(), kCoinsBefore + 180'000 + 200'000) << "it is paid before the player collects it";
  CollectAward();
  CollectAward();  // the chest's award
  game.Until("UISigned_Normal/CloseBtn", 20);
  EXPECT_EQ(calendar.ReadNew(),
            "Effect: gone\n"  // the effect on the third day
            "CloseBtn: there\n"
            "Day3/BgFinish: there\n"
            "Day3/FinshImg: there\n"
            "FillValue: 27% -> 33%\n"
            "Finshed: there\n"  // the first chest's mark
            "ProcTxt: 4/30 -> 5/30\n"
            "Tips: there, Each day you sign in fills the bar\n");
  CloseWhenItCan("UISigned_Normal");
  game.Expect("GlodValue", "1,380,000,000");

  game.Tap("Sign/BtnItem");  // today is already signed, so the calendar only opens
  game.Until("UISigned_Normal");
  game.Wait(1);
  game.Tap("Chest2");
  EXPECT_EQ(game.Text("Chest2/Count"), "400M") << "what it will bring";
  EXPECT_EQ(game.Text("ProcTxt"), "5/30");
  EXPECT_FALSE(game.Sees("lTips"));
  EXPECT_TRUE(game.Sees("Day3/FinshImg"));
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
  CloseWhenItCan("UISigned_Normal");
}

// Our gateway gives no diamonds for a sign-in, but other servers do.
TEST_F(SignIn, DiamondsReachTheBalanceOnceTheCalendarHasShownThem) {
  LogIn("age 8\nsigned 6 4 0\n");
  game.Until("GameEntry_1000");
  game.Wait(5);  // pop-ups of the login would open the calendar
  const std::int64_t before = std::stoll(game.Text("DiomondValue"));
  const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
  user->Diamond(before + 30);
  game.Wait(0.1);
  GameApp::Interface().GetModel<IPlatModel>()->SignInfo()->successTime = 0;
  ASSERT_TRUE(GameApp::Interface().GetSystem<ISignedSystem>()->CheckSigned());
  user->Diamond(before + 35);
  using namespace PlatEvent;
  GameApp::Interface().SendEvent(RspReceiveSignAward{Rsp_ReceiveSignAward{.successTime = Time::WallMillis(),
                                                                          .statusDay = 14,
                                                                          .accumulate = 5,
                                                                          .rewardInfo = RewardInfo{.gold = 30},
                                                                          .rewardInfoAccrue = RewardInfo{.gold = 5}}});
  game.Wait(2);
  game.Expect("DiomondValue", std::to_string(before));
  user->Diamond(0);  // the player has paid with all of them
  game.Wait(0.1);
  game.Expect("DiomondValue", "0");
  user->Diamond(before + 35);
  game.Wait(0.1);
  game.Tap("Sign/BtnItem");
  for (const int added : {30, 35}) {
    game.Until("UIAward");
    game.Wait(1.5);
    game.Expect("DiomondValue", std::to_string(before + (added == 30 ? 0 : 30)));
    CollectAward();
    game.Wait(1);
    game.Expect("DiomondValue", std::to_string(before + added));
  }
}

TEST_F(SignIn, StampsOfADayComeWithItsCoins) {
  Player::newcomer.level = 20;
  LogIn("age 8\nsigned 6 4\n");
  CollectAward();
  game.Until("UIStampCollectAward");
  game.Wait(3);
  EXPECT_EQ(game.Find("UIStampCollectAward/Root").Children().size(), 2U);
}

// The week's last day also opens the last chest. On the next day, the week and the chests start again.
TEST_F(SignIn, TheWeekAndTheChestsStartAgain) {
  LogIn("age 30\nsigned 126 29\n");
  game.Until("UISigned_Normal");
  constexpr const char* kWeekRewards[] = {"150M ", "150M ", "180M 2 ", "200M ", "240M 2 ", "300M ", "450M 2 "};
  for (int day = 0; day < 7; ++day)
    EXPECT_EQ(RewardsIn("Day" + std::to_string(day + 1) + "/Parent"), kWeekRewards[day]);
  for (const auto& [chest, signIns] : {std::pair("AwardTxt1", "5"), {"AwardTxt2", "15"}, {"AwardTxt3", "30"}})
    EXPECT_EQ(game.Text(chest), signIns);
  EXPECT_EQ(Marked("Day", "FinshImg"), "123456");
  EXPECT_EQ(Marked("Day", "Effect"), "7");
  EXPECT_EQ(Marked("Chest", "Finshed"), "12");
  EXPECT_EQ(game.Text("ProcTxt"), "29/30");
  CollectAward();
  game.Until("UIAward");
  EXPECT_EQ(Marked("Day", "FinshImg"), "1234567");
  EXPECT_EQ(game.Text("ProcTxt"), "30/30");
  EXPECT_EQ(Marked("Chest", "lihe"), "3");
  CollectAward();
  game.Expect("Chest1/Count", "200M");
  for (const auto& [chest, coins] : {std::pair("Chest2", "400M"), {"Chest3", "800M"}}) {
    game.Tap(chest);
    EXPECT_EQ(game.Text(std::string(chest) + "/Count"), coins);
  }
  CloseWhenItCan("UISigned_Normal");
  EXPECT_EQ(Coins(), kCoinsBefore + 450'000 + 800'000);

  ComeBackTomorrow();
  game.Until("UISigned_Normal", 60);
  EXPECT_EQ(Marked("Day", "FinshImg") + Marked("Chest", "Finshed"), "");
  EXPECT_EQ(game.Text("ProcTxt"), "0/30");
  CollectAward();
  CloseWhenItCan("UISigned_Normal");
  game.Tap("Sign/BtnItem");
  game.Until("UISigned_Normal");
  EXPECT_EQ(Marked("Day", "FinshImg"), "1");
  EXPECT_EQ(game.Text("ProcTxt"), "1/30");
}

TEST_F(SignIn, EachDayOfANewAccountRaisesTheLastDaysPrize) {
  const ExpectSounds all{"novice_sign_fly", "novice_sign_hit", "novice_sign_reward", "sign_finsh"};
  LogIn("age 3\nsigned 10 2\n");
  game.Until("UISigned_New");
  for (char day = '1'; day <= '7'; ++day) {
    const std::string tile = std::string("Day") + day;
    EXPECT_EQ(game.Text(tile + "/Coins"), "300M") << day;
    EXPECT_EQ(game.Text(tile + "/Info"), day < '7' ? "+1" : "X2") << day;
  }
  game.Wait(0.1);
  Changes week(game, "UISigned_New");
  game.Until("UISigned_Award");
  EXPECT_EQ(game.Text("ContentValue"), "300M");
  EXPECT_EQ(Shown::Picture(game.Find("UISigned_Award"), "SurfaceImg"), Shown::Picture(game.Find("Day4"), "Content"));
  EXPECT_FALSE(game.Sees("Mult"));
  game.Until("UISigned_New/CloseBtn");
  game.Wait(1);
  EXPECT_EQ(week.ReadNew(),
            "Anim: gone\n"
            "CloseBtn: there\n"
            "Day4/Mask: there\n"
            "Day7/Info: X2 -> X3\n"
            "multEff: there\n");
  CloseWhenItCan("UISigned_New");
  EXPECT_EQ(Coins(), kCoinsBefore + 300'000);
  game.Tap("Sign/BtnItem");
  game.Until("UISigned_New");
  EXPECT_EQ(Marked("Day", "FinshImg"), "134");
  EXPECT_EQ(Marked("Day", "MissImg"), "2");
  EXPECT_EQ(game.Text("Day7/Info"), "X3");
}

TEST_F(SignIn, TheLastDaysPrizeOfANewAccountIsMultiplied) {
  const ExpectSounds all{"sign_fly", "sign_total"};
  LogIn("age 6\nsigned 46 5\n");  // 46 has the bits 1, 2, 3 and 5: the player signed in on these days
  game.Until("UISigned_New");
  EXPECT_EQ(Marked("Day", "FinshImg"), "1235");
  EXPECT_EQ(Marked("Day", "MissImg"), "46");
  game.Until("UISigned_Award");
  EXPECT_EQ(game.Text("ContentValue"), "300M");
  EXPECT_EQ(game.Text("Mult"), "X5");
  game.Until([&] { return game.Sees("ContentValue") && game.Text("ContentValue") == "1.5B"; });
  game.Gone("UISigned_Award");
  CloseWhenItCan("UISigned_New");
  EXPECT_EQ(Coins(), kCoinsBefore + 1'500'000);
  game.Expect("GlodValue", "2,500,000,000");
}

// The player enters a machine before the calendar opens, and midnight passes there. Neither day's reward is lost.
TEST_F(SignIn, RewardsOfTwoDaysWaitWhileThePlayerIsInAMachine) {
  LogIn("age 8\nmidnight 25\n");
  game.Until("GameEntry_1000");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin");
  game.Wait(40);
  EXPECT_FALSE(game.Sees("UISigned_Normal"));
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), kCoinsBefore)
      << "the calendar shows the reward";
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("UISigned_Normal");
  EXPECT_TRUE(game.Sees("Day1"));
  CollectAward();
  CloseWhenItCan("UISigned_Normal");
  game.Until("UISigned_Normal");  // the second day's calendar
  CollectAward();
  CloseWhenItCan("UISigned_Normal");
  EXPECT_EQ(Coins(), kCoinsBefore + 300'000);
}

// A reward that the calendar hasn't shown yet stays hidden, but the player may need it for a spin.
TEST_F(SignIn, AnUnseenRewardIsVisibleOnceABetNeedsIt) {
  Player::newcomer.coins = 20'000;
  LogIn("age 8\n");
  game.Until("GameEntry_1000");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin");
  const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
  EXPECT_EQ(user->VisibleGold(), 20'000);
  for (int spin = 0; spin < 3; ++spin) SpinOnce(game);
  EXPECT_EQ(user->VisibleGold(), user->Gold());
  EXPECT_GT(user->VisibleGold(), 0);
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(1);
  EXPECT_EQ(user->VisibleGold(), user->Gold());
}

// The reward is paid as soon as the lobby opens, and shown only once.
TEST_F(SignIn, ARewardUnseenAtLogoutIsShownAtTheNextLogin) {
  LogIn("age 30\nsigned 6 4\n");
  game.Until("UISigned_Normal");
  const std::int64_t before = Coins();
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "LOGIN BONUS");
  CollectAward();
  EXPECT_EQ(Coins(), before);
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The player leaves at both awards before collecting them, and then in the calendar between them.
TEST_F(SignIn, OnlyWhatWasUnseenAtLogoutIsShownAtTheNextLogin) {
  constexpr std::int64_t kDay = 180'000, kChest = 200'000;
  struct Case {
    int collected;     // awards that were collected before the logout
    bool isAwardOpen;  // at the logout
    std::int64_t left;
  };
  LogIn("age 8\nsigned 6 4 0\n");
  game.Until("BtnBuy");
  int player = 100;
  for (const Case& each : {Case{0, true, kDay + kChest}, {1, false, kChest}, {1, true, kChest}, {2, false, 0}}) {
    SetGuest(std::to_string(++player));
    LogOut();
    TriggerEvents("age 8\nsigned 6 4\n");
    game.Tap("BtnLater");
    for (int i = 0; i < each.collected; ++i) CollectAward();
    if (each.isAwardOpen) game.Until("UIAward/BtnCollect");
    game.Wait(0.5);
    const std::int64_t shown = GameApp::Interface().GetModel<IUserModel>()->VisibleGold();
    EXPECT_EQ(shown, Coins() - each.left);
    LogOut();
    game.Tap("BtnLater");
    game.Until("GameEntry_1000");
    game.Wait(1);
    EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), shown) << each.collected;
    if (each.left > 0) CollectAward();
    game.Wait(10);
    EXPECT_FALSE(game.Sees("UIAward"));
  }
}

TEST_F(SignIn, AllUnseenRewardsAreShownBeforeTheNewDaysReward) {
  LogIn("age 8\nsigned 6 5 0\n");
  game.Until("BtnBuy");
  UnseenRewards::Keep("WISH GEM", PlatEvent::RewardInfo{.coin = 1000});
  UnseenRewards::Keep("LOGIN BONUS", PlatEvent::RewardInfo{.coin = 2000});
  ComeBackTomorrow();
  for (const char* const coins : {"1,000,000", "2,000,000", "180,000,000"}) {
    game.Until("UIAward", 60);
    game.Expect("UIAward/value", coins);
    CollectAward();
  }
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(SignIn, ANewDaysRewardWaitsForTheNextCalendar) {
  LogIn("age 9\nsigned 30 4 0\nmidnight 14\n");
  game.Until("GameEntry_1000");
  game.Wait(1);
  game.Tap("Sign/BtnItem");
  game.Until("UISigned_Normal");
  const std::string before = game.Text("GlodValue");
  EXPECT_LE(game.Text("RemainTxt"), "00:00:14");
  game.Wait(20);
  EXPECT_FALSE(game.Sees("UIAward")) << "the open calendar stays as it is";
  game.Tap("UISigned_Normal/CloseBtn");
  game.Until("UIAward", 40);
  EXPECT_EQ(game.Text("GlodValue"), before) << "the reward hasn't arrived yet";
  CollectAward();
  CollectAward();  // the chest's award
  CloseWhenItCan("UISigned_Normal");
  game.Wait(2);
  EXPECT_GT(Coins(), kCoinsBefore);
  EXPECT_NE(game.Text("GlodValue"), before);
}

}  // namespace
