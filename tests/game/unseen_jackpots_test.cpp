// Jackpots and large wins of a spin that the player left before seeing them.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

struct LeftJackpot {
  const char *machine, *before, *wish, *amount;  // `before`: a turn that is played first, or ""
};

struct UnseenJackpots : MachineFixture, testing::WithParamInterface<LeftJackpot> {
  const std::string dialog = "UIJPDialog_" + FolderNumber(machine);

  UnseenJackpots() : MachineFixture(GetParam().machine) { game.balance.isExact = true; }
  void Win() {
    constexpr double kCountTime = 6;
    if (const std::string before = GetParam().before; !before.empty()) PlayTurn(before);
    Wish(GetParam().wish);
    game.Tap("ButtonSpin");
    game.Until(dialog, 60);
    game.Wait(kCountTime);
  }
  void ComeBack() {
    LogOut();
    game.Tap("BtnLater");
    game.Until("GameEntry_" + machine);
    game.Wait(5);
  }
};
INSTANTIATE_TEST_SUITE_P(, UnseenJackpots,
                         testing::Values(LeftJackpot{"1001", "", "jackpot 0\n", "TextTotalWin"},
                                         // this spin also wins free games, which begin after the jackpot's dialog
                                         LeftJackpot{"1024", "", "jackpot 1 5\n", "Reward"},
                                         LeftJackpot{"1000", "", "jackpot 1\n", "Reward"},
                                         LeftJackpot{"1062", "power 9 4\n", "claim 10\n", "Reward"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(UnseenJackpots, AreShownOnceAfterTheNextLogin) {
  Win();
  const std::string won = game.Text(dialog + "/" + GetParam().amount);
  ComeBack();
  EXPECT_EQ(game.Text("UIAward/Title"), "JACKPOT");
  EXPECT_EQ(game.Text("UIAward/value"), won);
  CollectAward();
  game.Wait(3);
  EXPECT_EQ(game.Text("GlodValue"), CoinsOnScreen(ServerValue()));
  ComeBack();
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_P(UnseenJackpots, AreNotShownAgainOnceCollected) {
  Win();
  game.Tap(dialog + "/ButtonCollect");
  game.Gone(dialog);
  ComeBack();
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The player leaves before collecting a jackpot, and plays at another machine. The jackpot must still be shown at the
// next login.
struct JackpotLeftBehind : MachineFixture {
  JackpotLeftBehind() : MachineFixture("1000") {}
};
TEST_F(JackpotLeftBehind, IsShownEvenAfterATurnElsewhere) {
  Wish("free game\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("TextFreeGame");
  Leave();
  machine = "1001";
  Enter();
  Wish("jackpot 0\n");
  game.Tap("ButtonSpin");
  game.Until("UIJPDialog_10001", 60);
  Leave();
  machine = "1000";
  Enter();
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward");
  EXPECT_EQ(game.Text("UIAward/Title"), "JACKPOT");
}

// The player leaves while the reels of a spin with a large win still turn, or after its celebration.
struct LargeWin : JackpotLeftBehind, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(, LargeWin, testing::Bool());
TEST_P(LargeWin, IsShownAfterTheNextLoginIfItWasUnseen) {
  const bool isSeen = GetParam();
  Wish("win 30\n");
  game.Tap("ButtonSpin");
  game.Until([] { return Model<ISlotGameModel>()->SpinResult.has(); });
  const std::string won = CoinsOnScreen(*Model<ISlotGameModel>()->MainGame->ngWin);
  if (isSeen) FinishTurn();
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(5);
  ASSERT_EQ(game.Sees("UIAward"), !isSeen);
  if (isSeen) return;
  EXPECT_EQ(game.Text("UIAward/Title"), "BIG WIN");
  EXPECT_EQ(game.Text("UIAward/value"), won);
}

// A spin that wins a jackpot, and other coins that are a large win by themselves.
struct TwoWins {
  const char *machine, *before, *wish;  // `before`: a turn that is played first, or ""
  int times;                            // the jackpot's multiplier
};
struct JackpotAndLargeWin : MachineFixture, testing::WithParamInterface<TwoWins> {
  JackpotAndLargeWin() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, JackpotAndLargeWin,
                         testing::Values(TwoWins{"1039", "", "jackpot clover 0\n", 1},
                                         TwoWins{"1062", "power 9 4\n", "claim 9 10\n", 4}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });
TEST_P(JackpotAndLargeWin, AreBothShownAfterTheNextLogin) {
  if (const std::string before = GetParam().before; !before.empty()) PlayTurn(before);
  Wish(GetParam().wish);
  game.Tap("ButtonSpin");
  game.Until([] { return Model<ISlotGameModel>()->SpinResult.has(); });
  const auto won = Model<ISlotGameModel>()->MainGame;
  const std::int64_t jackpot = won->jpWin.front()->jpWin * GetParam().times, rest = won->ngWin - jackpot;
  LogOut();
  game.Tap("BtnLater");
  for (const auto& [title, coins] : {std::pair("JACKPOT", jackpot), {"BIG WIN", rest}}) {
    game.Until("UIAward");
    EXPECT_EQ(game.Text("UIAward/Title"), title);
    EXPECT_EQ(game.Text("UIAward/value"), CoinsOnScreen(coins));
    CollectAward();
  }
}
