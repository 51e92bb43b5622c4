#include "api/activities.h"
#include "api/game_app.h"
#include "api/machine.h"
#include "api/user.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/pyramid/pyramid_pass.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/PlatData/passes.msg.h"
#include "shown.h"
#include "spin_once.h"

namespace {

struct Pyramid : GameFixture {
  ExpectSounds sounds;
  Pyramid() { game.balance.isExact = true; }
  void Enter(const std::string& events) {
    Player::newcomer.level = 12;
    Player::newcomer.clientSt |= 0xf << 16;  // marks the guides for gems as seen, so that they don't open
    EnterAMachine("activity 15\n" + events);
  }
  static void WinNothing() { ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n"); }
};

TEST_F(Pyramid, ALevelReachedWithASpinIsPaidOnce) {
  constexpr std::int64_t kBet = 30'000, kFreeCoins = 9 * kBet;
  Enter("pyramid 399\n");  // one more point reaches level 4
  const std::int64_t before = Coins();
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  game.Gone("UIThemePyramidAward", 20);
  EXPECT_EQ(Coins(), before - kBet + kFreeCoins);
  EXPECT_EQ(PyramidPass::Now().player->lv, 4);
  EXPECT_TRUE(PyramidPass::Now().Unclaimed().empty());
  sounds.Expect({"pyramid_fly", "pyramid_hit"});
  game.Wait(5);
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), Coins()) << "the balance lacks what was shown";
  SpinOnce(game, 4);
  EXPECT_EQ(Coins(), before - 2 * kBet + kFreeCoins);
  EXPECT_FALSE(game.Sees("UIThemePyramidAward"));
  game.Tap("UIThemePyramid/BtnEntry");
  game.Until("UIPyramidMain");
  game.Settle();
  EXPECT_EQ(game.Text("UIPyramidMain/StarValue"), "5/200");
  game.Tap("UIPyramidMain/BtnClose");
  game.Gone("UIPyramidMain");
}

// On a slow connection, the next spin ends before the requested gift arrives. The game must not request the gift again.
TEST_F(Pyramid, RequestsAGiftOnceOnASlowConnection) {
  InjectNetworkFaults();
  Enter("pyramid 399\n");
  WinNothing();
  SpinOnce(game, 0.2);
  game.Tap("ButtonSpin");
  game.Wait(0.7);
  plan = Plan{NetworkFault::Late, 1};
  game.Until("UIThemePyramidAward");
  game.Gone("UIThemePyramidAward", 20);
  EXPECT_TRUE(PyramidPass::Now().Unclaimed().empty());
}

// The first three levels need 40, 120 and 240 points.
TEST_F(Pyramid, ItsPageShowsAllLevelsAndWhatBringsPoints) {
  Enter("pyramid 245\n");
  WinNothing();
  Changes all(game, "UIThemePyramid");
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  game.Gone("UIThemePyramidAward", 20);
  game.Wait(3);
  EXPECT_EQ(all.ReadNew(),
            "spPro: 3% -> 5%\n"
            "StarValue: 5/160 -> 8/160\n");
  EXPECT_EQ(game.Text("UIThemePyramid/lMul"), "x1.5");
  game.Tap("ButtonReduceBet");
  game.Wait(0.5);
  EXPECT_EQ(all.ReadNew(), "lMul: gone\nnLock: there\n") << "too low a bet";
  game.Tap("ButtonAddBet");
  game.Wait(0.5);
  EXPECT_EQ(all.ReadNew(), "nLock: gone\nlMul: there, x1.5\n");
  game.Tap("UIThemePyramid/BtnEntry");
  game.Until("UIPyramidMain");
  game.Settle();
  std::string kinds;
  for (int kind = 0; kind < 4; ++kind)
    for (const char* const text : {"lPoint", "Old_lPoint", "Mul_lPoint"})
      kinds += game.Text(text + std::to_string(kind)) + " ";
  EXPECT_EQ(kinds, "3 2 1.5X 6 4 1.5X 30 20 1.5X 60 40 1.5X ");
  EXPECT_EQ(game.Text("UIPyramidMain/lCurMult"), "1.5X");
  EXPECT_EQ(game.Text("UIPyramidMain/StarValue"), "8/160");
  EXPECT_EQ(game.Text("UIPyramidMain/nextReward/Info"), "+30Mins");
  int level = 0;
  std::string gifts;
  for (const Node* const row : game.Find("UIPyramidMain/Rows").Children()) {
    EXPECT_EQ(Shown::Words(*row, "lLevel"), std::to_string(++level));
    EXPECT_EQ(Shown::Marks(*row, {"reached", "free/done", "gold/done", "gold/lock"}),
              level <= 3 ? "reached free/done gold/lock " : "gold/lock ");
    if (level <= 6) gifts += Shown::Words(*row, "free/Cell/Info") + " " + Shown::Words(*row, "gold/Cell/Info") + "; ";
  }
  EXPECT_EQ(level, 20);
  EXPECT_EQ(gifts, "90M 90M; 90M 180M; 90M 270M; +30Mins +30Mins; 20 60; 90M 540M; ");
}

// The player has six levels with unclaimed gifts. The bar fills once for each of them.
TEST_F(Pyramid, TheBalanceWaitsForTheLastOfManyGifts) {
  Enter("pyramid 900\n");
  WinNothing();
  const auto shown = [] { return GameApp::Interface().GetModel<IUserModel>()->VisibleGold(); };
  Changes all(game, "UIThemePyramid");
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  const std::int64_t before = shown();
  game.Wait(4.4);
  EXPECT_EQ(all.ReadNew(),
            "ContentIcon: coin -> diamond\n"
            "spPro: 21% -> 100%\n"
            "StarValue: 60/280 -> 200/200\n"
            "UIThemePyramidAward: there, FROM YOUR PYRAMID 90M 90M 90M +30Mins 20\n");
  EXPECT_EQ(shown(), before);
  game.Wait(1.3);
  EXPECT_EQ(all.ReadNew(),
            "Good1: gone\n"
            "Good2: gone\n"
            "Good3: gone\n"
            "Good4: gone\n"
            "ContentIcon: diamond -> coin\n"
            "StarValue: 200/200 -> 240/240\n");
  game.Gone("UIThemePyramidAward", 20);
  game.Settle();
  EXPECT_EQ(all.ReadNew(),
            "UIThemePyramidAward: gone\n"
            "spPro: 100% -> 23%\n"
            "StarValue: 240/240 -> 63/280\n");
  game.Wait(2);
  EXPECT_EQ(shown(), Coins());
}

TEST_F(Pyramid, GiftsUnseenAtLogoutAreShownAtTheNextLogin) {
  Enter("pyramid 900\n");
  WinNothing();
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward/Title", 60);
  EXPECT_EQ(game.Text("UIAward/Title"), "PYRAMID");
  game.Expect("DiomondValue", "100");  // without the 20 diamonds that the player hasn't seen yet
  CollectAward();
}

TEST_F(Pyramid, GiftsUnseenInTheMachineAreShownInTheLobby) {
  Enter("pyramid 900\n");
  WinNothing();
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("UIAward/Title", 30);
  EXPECT_EQ(game.Text("UIAward/Title"), "PYRAMID");
  CollectAward();
  game.Wait(3);
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), Coins());
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(Pyramid, DisappearsWhenItIsOver) {
  constexpr std::int64_t kFourDays = 4 * kDayMillis;
  Enter("");
  game.Until("UIThemePyramid");
  Time::SetWallMillis(Time::WallMillis() + kFourDays);
  game.Gone("UIThemePyramid", 10);
}

TEST_F(Pyramid, ItsButtonDisappearsFromTheLobbyWhenItIsOver) {
  Player::newcomer.level = 12;
  LogIn("activity 15\n");
  game.Until("UILobbyGameContent/Pyramid");
  const std::int64_t end = GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::Pyramid);
  Time::SetWallMillis((end - 5) * kSecondMillis);
  game.Wait(2);
  EXPECT_TRUE(game.Sees("UILobbyGameContent/Pyramid"));
  game.Gone("UILobbyGameContent/Pyramid", 10);
}

TEST_F(Pyramid, ItsTopIsReachedWithBothTracks) {
  game.numbers.isTold = false;
  Enter("pyramid 99999 1\n");
  game.Tap("ButtonSpin");
  game.Until("UIThemePyramidAward");
  game.Gone("UIThemePyramidAward", 60);  // takes some time: eight rows of five rewards are shown in turn
  const PyramidPass pass = PyramidPass::Now();
  EXPECT_TRUE(pass.IsAtEnd());
  EXPECT_TRUE(pass.Unclaimed().empty());
  EXPECT_EQ(game.Text("UIThemePyramid/StarValue"), "MAX");
  game.Tap("UIThemePyramid/BtnEntry");
  game.Until("UIPyramidMain");
  EXPECT_EQ(Shown::Fill(game.Find("UIPyramidMain"), "spPro"), 100);
  for (const Node* const row : game.Find("UIPyramidMain/Rows").Children())
    EXPECT_EQ(Shown::Marks(*row, {"reached", "free/done", "gold/done", "gold/lock"}), "reached free/done gold/done ");
}

}  // namespace
