// The dialogs, the wheel and the jackpots of the piggy machine.

#include "api/bets.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "piggy_fixture.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/board/slot_game.h"
#include "slot/config/config_rows.h"
#include "slot/events/wins.h"
#include "slot/machine/feature_dialog.h"
#include "slot/net/slot_game_net.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/dialogs.h"
#include "ui/coins/coins.h"
#include "ui/release_manager.h"

namespace {

struct PiggyDialogs_10001 : GameFixture {
  GameApp& app = GameApp::Interface();
  PiggyAnswer answer;
  Ref<ISlotGameModel> slot = answer.slot;
  int wentOn = 0;

  struct Face {};
  struct Net : SlotGameNet, Face {};
  PiggyDialogs_10001() {
    auto* const net = new Net;
    app.RegisterNet<Face>(net);
    SlotGameNet::Instance = net;
    ISlotGameNet::instance = Ref<ISlotGameNet>(net, *net);
    slot->JpMultiple = ThemeLocalCfg::Instance().JpMultipleConfig();
    slot->SpinResult = Slot2::Rsp_Spin{};
    answer.Say(Slot2::TPiggyMapInfo{.avgBet = 30000});
    game.Until("BtnLogin");
    UIKit::CloseAllPanel();
  }
  Task<> Follow(Task<> dialog) {
    co_await dialog;
    ++wentOn;
  }
  void Open(Task<> dialog) { Follow(std::move(dialog)).Detach(); }
  void OpenFree(FeatureDialog::Kind kind, int spins = 0, bool isSuper = false) {
    FeatureDialog dialog{.panel = isSuper ? "UISuperFreeDialog_10001" : "UIFreeDialog_10001",
                         .kind = kind,
                         .spins = spins,
                         .win = slot->GetTotalWin(),
                         .hasButton = kind != FeatureDialog::More,
                         .autoCloseDelay = kind == FeatureDialog::More ? 2.65F : 0,
                         .exitTime = 0.35F,
                         .fill = isSuper ? ShowBoosters : WritePiggyValue};
    if (kind != FeatureDialog::More) dialog.boardTransition = WaveOfCoins("FG_start_effect", "FG_start_close");
    Open(ShowDialog(std::move(dialog)));
  }
  void Collect() {
    game.Wait(0.5);  // until the dialog has opened
    game.Tap("ButtonCollect");
  }
};

// --- Free games ---

TEST_F(PiggyDialogs_10001, TheMachineGoesOnOnceAndWhileTheScreenIsCovered) {
  for (const bool isSuper : {false, true}) {
    wentOn = 0;
    OpenFree(FeatureDialog::Start, 8, isSuper);
    game.Expect("TextFreeTimes", "8");
    game.Wait(1);
    Button& button = *game.Find("ButtonCollect").Get<Button>();
    for (int i = 0; i < 5; ++i) button.FireClick(), game.Wait(0.05);
    game.Until("Wave");
    EXPECT_EQ(wentOn, 0);
    game.Until([this] { return wentOn > 0; });
    EXPECT_TRUE(game.Sees("Wave"));
    game.Gone("Wave");
    EXPECT_EQ(wentOn, 1);
    EXPECT_EQ(UIKit::Table().size(), 0U);
  }
}

TEST_F(PiggyDialogs_10001, TheDialogForMoreFreeGamesClosesByItself) {
  OpenFree(FeatureDialog::More, 3);
  game.Expect("TextFreeTimes", "3");
  game.Wait(2.8);
  EXPECT_EQ(wentOn, 0);
  game.Wait(0.4);
  EXPECT_EQ(wentOn, 1);
  EXPECT_FALSE(game.Sees("UIFreeDialog_10001"));
}

TEST_F(PiggyDialogs_10001, AnImpatientPlayerStillSeesTheWholeTotal) {
  slot->AddTotalWin(5000);
  OpenFree(FeatureDialog::Collect);
  game.Wait(0.5);
  const std::string whole = Coins::TransGoldValue(5000, 12);
  EXPECT_NE(game.Text("TextTotalWin"), whole);
  game.Tap("ButtonCollect");
  EXPECT_EQ(game.Text("TextTotalWin"), whole);
  game.Until([this] { return wentOn > 0; });
}

TEST_F(PiggyDialogs_10001, BoostersAreShownFromTheirBuildingOn) {
  const struct {
    int stage;
    const char *on, *earned, *missed;
  } kCases[] = {{3, "10000", "11000", "01000"}, {7, "01110", "11100", "10000"}, {18, "11011", "11111", "00100"}};
  slot->HasFreeGame = true;
  answer.Say(Slot2::TPiggyFreeGame{.mapFg = true});
  for (const auto& c : kCases) {
    const auto on = [&c](int booster) { return c.on[booster] == '1'; };
    answer.Say(Slot2::TPiggyMapInfo{.stage = c.stage,
                                    .isOneRow = on(2),
                                    .isTwoRow = on(3),
                                    .extraSpins = on(0),
                                    .piggyWinMulti = on(1),
                                    .piggyMapBooster = on(4)});
    OpenFree(FeatureDialog::Start, 8, true);
    game.Wait(0.5);
    std::string earned, missed;
    for (int i = 0; i < 5; ++i) {
      earned += game.Sees("boosterCollect" + std::to_string(i)) ? '1' : '0';
      missed += game.Sees("boosterMask" + std::to_string(i)) ? '1' : '0';
    }
    EXPECT_EQ(earned, c.earned) << c.stage;
    EXPECT_EQ(missed, c.missed) << c.stage;
    UIKit::CloseAllPanel();
  }
}

// --- What else may close a dialog ---

TEST_F(PiggyDialogs_10001, ADialogThatIsClosedFromOutsideHoldsUpNothing) {
  OpenFree(FeatureDialog::Start, 8);
  Open(ShowWheelWin(2));
  UIKit::CloseAllPanel();
  game.Wait(0.1);
  EXPECT_EQ(wentOn, 2);

  OpenFree(FeatureDialog::Start, 8);
  app.UnRegisterNet<Face>();  // this also happens when the player leaves the machine
  UIKit::CloseAllPanel();
  game.Wait(0.1);
  EXPECT_EQ(wentOn, 2);
}

// --- Jackpots ---

struct PiggyJackpots_10001 : PiggyDialogs_10001 {
  Ref<IBetSystem> bets = app.GetSystem<IBetSystem>();
  SlotGame* const board = Node::Create("board")->Add<SlotGame>();

  PiggyJackpots_10001() {
    OpenJackpotBar();
    slot->UnLockJPList = {10000, 30000, 150000, 600000};
    slot->BetList({10000, 30000, 60000, 150000, 300000});
    bets->SetCurBet(10000, true);
  }
  std::string Locked() {
    std::string locked;
    for (int i = 0; i < 4; ++i) locked += game.Sees("objectMask" + std::to_string(i)) ? '1' : '0';
    return locked;
  }
};

TEST_F(PiggyJackpots_10001, APressOnALockedJackpotRaisesTheBetIfPossible) {
  game.Wait(5);  // until the tips are hidden
  slot->SpinResult.clear();
  EXPECT_EQ(Locked(), "0111");
  game.Tap("ButtonUnLock2");
  EXPECT_EQ(bets->GetCurBet(), 150000);
  EXPECT_EQ(Locked(), "0001");
  game.Wait(5);
  game.Tap("ButtonUnLock3");  // a jackpot that needs a higher bet than the player can choose
  EXPECT_EQ(bets->GetCurBet(), 150000);
  bets->SetCurBet(30000, false);
  EXPECT_EQ(Locked(), "0011");
  board->InSpin = true;
  game.Find("ButtonUnLock2").Get<Button>()->FireClick();
  EXPECT_EQ(bets->GetCurBet(), 30000);

  // After a level-up, the second jackpot needs a bet of 60000.
  slot->UnLockJPList = {10000, 60000, 150000, 600000};
  app.SendEvent(BetChangeEvent{.CurBet = 30000, .MaxBet = 300000});
  EXPECT_EQ(Locked(), "0111");
}

// Each jackpot shows a multiple of the bet, plus up to a fifth for its growth since the last win.
TEST_F(PiggyJackpots_10001, EachShowsItsOwnMultipleOfTheBet) {
  const int kMultiples[] = {10, 50, 200, 1000};
  const auto shown = [&](int jackpot) {
    std::string digits = game.Text("TextJP" + std::to_string(jackpot));
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    return std::stoll(digits);
  };
  game.Wait(1);
  const std::int64_t unit = std::int64_t(Coins::MultiplyGold_1(10000));
  for (int i = 0; i < 4; ++i) {
    EXPECT_GE(shown(i), kMultiples[i] * unit) << i;
    EXPECT_LE(shown(i), kMultiples[i] * unit * 6 / 5) << i;
  }
}

// --- The wheel ---

TEST_F(PiggyDialogs_10001, TheWheelLandsOnWhatWasWonAndTheMachineGoesOn) {
  for (const int won : {1, 2, 4, 8, 3}) {
    wentOn = 0;
    Open(ShowWheel(won));
    Collect();
    game.Until("UIWheel_10001");
    const Ref<Node> face = &game.Find("wheel_bg");
    game.Tap("ButtonSpin");
    game.Until("sp");
    EXPECT_LE(face->rotation.z, -14 * 360);
    // Finds the highest label, which is at the wheel's pointer.
    const Node* top = nullptr;
    for (int i = 0; i < 4; ++i) {
      const Node& label = game.Find("coin" + std::to_string(i));
      if (!top || label.Position().y > top->Position().y) top = &label;
    }
    const int paid = won == 3 ? 1 : won;
    EXPECT_EQ(top->Get<Text>()->GetText(), Coins::TransSymbolValue(30000 * paid, 3));
    EXPECT_NEAR(std::remainder(face->rotation.z + top->rotation.z, 360), 0, 0.01);
    EXPECT_EQ(wentOn, 0);
    game.Gone("UIWheel_10001");
    game.Wait(1);
    EXPECT_EQ(wentOn, 1);
  }
}

TEST_F(PiggyDialogs_10001, TheWheelsWinShowsTheBoosterOfTheBoxOnlyWithTheSmallestPrize) {
  answer.Say(Slot2::TPiggyMapInfo{.avgBet = 30000, .stage = 5});  // step 5 of the map has a box with a booster
  for (const int won : {1, 2}) {
    Open(ShowWheelWin(won));
    game.Wait(3);
    EXPECT_EQ(game.Sees("ImageBooster"), won == 1);
    EXPECT_EQ(game.Text("TextTotalWin"), Coins::TransGoldValue(30000 * won, 12));
    game.Tap("ButtonCollect");
    game.Gone("UIWheelDialog_10001");
  }
  EXPECT_EQ(wentOn, 2);
}

}  // namespace
