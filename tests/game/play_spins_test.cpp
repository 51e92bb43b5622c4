#include "api/auto_spin.h"
#include "api/user.h"
#include "engine/input.h"
#include "engine/templates.h"
#include "engine/ui.h"
#include "gateway/player.h"
#include "machine_fixture.h"
#include "network_faults.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"
#include "slot/systems/turn.h"
#include "text_steps.h"

#include "api/bets.h"
#include "api/panels/game.h"
#include "api/slot.h"
#include "player/net/table_net.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/flights.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

TEST_F(MachineFixture, TheBalanceShownIsTheGateways) {
  System<ISlotGameSystem>()->SetSelectSpinIndex(2);
  Play(60, {"nothing", "nothing", "win 1", "win 2", "win 5", "win 10", "win 30", "win 50", "free game", "jackpot 0",
            "jackpot 1", "jackpot 2", "jackpot 3", "jackpot 4"});
}

TEST_F(MachineFixture, AFreeGameGoesOnWhereItWasLeft) {
  for (const int left : {0, 1, 3}) {
    SCOPED_TRACE("left after free spin " + std::to_string(left));
    Wish("free game\nwin 3\nwin 12\n");
    const std::int64_t before = ServerValue();
    game.Tap("ButtonSpin");
    const auto played = [&] {
      const auto free = Model<ISlotGameModel>()->FreeGame;
      return Model<ISlotGameModel>()->HasFreeGame && free && *free->totalFreeSpins - *free->freeSpins == left;
    };
    AdvanceUntil(played);
    game.Wait(Any(30) / 10.0);
    Leave();
    GoIn();
    game.Until([] { return Model<ISlotGameModel>()->HasFreeGame; });
    FinishTurn(false);
    EXPECT_GE(ServerValue(), before + (3 + 12 - 1) * 30000);
    EXPECT_EQ(Coins(), ServerValue());
    game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
  }
}

// Leaves a machine twice: while the free games' start dialog is open, and right after the press on START.
struct StartDialog {
  const char *machine, *panel;
  bool comesAgain;  // true: the dialog is shown again even after the press on START
};
struct StartDialogs : MachineFixture, testing::WithParamInterface<StartDialog> {
  StartDialogs() : MachineFixture(GetParam().machine) {}
};
TEST_P(StartDialogs, ComeAgainAfterReentryUntilStartIsPressed) {
  const std::string start = std::string(GetParam().panel) + "/ButtonCollect";
  Wish("free game\n");
  game.Tap("ButtonSpin");
  const auto startComes = [&] {
    PressThere("ButtonWheel");  // in 10025, a wheel wins the free games
    return game.Sees(start);
  };
  game.Until(startComes, 60);
  Leave();
  GoIn();
  game.Until(start, 60);
  game.Wait(1);
  game.Tap(start);
  Leave();
  GoIn();
  game.Wait(5);
  EXPECT_EQ(game.Sees(start), GetParam().comesAgain);
  FinishTurn();
}
constexpr StartDialog kStartDialogs[] = {
    {"1000", "UIFreeDialog_10000", true},       {"1020", "UIFreeDialog_10020", false},
    {"1025", "UIFreeDialog_10025", false},      {"1028", "UIFreeStartDialog_10028", false},
    {"1030", "UIFreeStartDialog_10030", false}, {"1035", "UIFreeDialog_10035", false},
    {"1043", "UIFreeDialog_10043", false},      {"1051", "UIFreeInDialog_10051", false},
    {"1052", "UIFreeInDialog_10052", false},    {"1057", "UIFGDialog_10057", false},
    {"1058", "UIFreegameDialog_10058", false},  {"1062", "UIFreeDialog_10062", false},
};
INSTANTIATE_TEST_SUITE_P(, StartDialogs, testing::ValuesIn(kStartDialogs),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

// A spin wins free games and a jackpot. The spin's win already includes the jackpot, so the total must not count it
// twice.
TEST_F(MachineFixture, AJackpotBesideAFreeGameIsShownOnce) {
  Wish("free game\n");
  game.Tap("ButtonSpin");
  game.Until([] { return Model<ISlotGameModel>()->HasFreeGame; });
  Slot2::TThemeInfo& result = *Model<ISlotGameModel>()->MainGame;
  const std::int64_t jackpot = 20 * System<IBetSystem>()->GetCurBet();
  result.jpWin.push_back(Slot2::TJpWin{.jpId = 1, .jpWin = jackpot, .jpMulti = 1});
  result.baseWin = result.baseWin + jackpot;
  result.ngWin = result.ngWin + jackpot;
  const std::string won = CoinsOnScreen(result.baseWin);
  AdvanceUntil([&] { return game.Sees("TextTotalWin") && game.Text("TextTotalWin") == won; });
  AdvanceUntil("NodeFree");
  EXPECT_EQ(game.Text("TextTotalWin"), won);
}

struct Train_10053 : MachineFixture {
  Train_10053() : MachineFixture("1053") {}
};

TEST_F(Train_10053, StopSkipsNoJackpot) {
  Wish("jackpot 1\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("Box");
  const auto hurries = [&] {
    if (game.Sees("ButtonStop")) game.TapAt(Input::WorldToScreen(game.Find("ButtonStop").WorldRect().Center()));
    return game.Sees("UIJackpotDialog_10053");
  };
  game.Until(hurries, 30);
  FinishTurn(false);
  EXPECT_EQ(Coins(), ServerValue());
}

TEST_F(MachineFixture, ASpinWorksAfterTheServerHasDroppedThePlayer) {
  Wish("nothing\n");
  const std::int64_t before = ServerValue();
  TableNet::Instance().ReqLeaveTable(true);  // the server drops the player by mistake, and the game doesn't know
  game.Tap("ButtonSpin");
  game.Wait(1);
  FinishTurn(false);
  EXPECT_EQ(ServerValue(), before - 30000);
  game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
}

// The machine is stuck: the board is locked, no dialog is open, no reply is due, and the menu has no exit. After some
// taps, the game must return to the lobby.
TEST_F(MachineFixture, AStuckMachineIsLeftAfterSomeTaps) {
  game.Wait(2);
  System<ISlotGameSystem>()->BettingDisplayStatus = BettingDisplayStatus::InSpin;
  SlotGame::instance->SplashChangeState(SplashType::LineAfter, true);
  game.Wait(15);
  EXPECT_FALSE(game.Sees("GameEntry_1000")) << "without a press: the player may think, or be away";
  for (int i = 0; i < 3; ++i) game.TapAt({360, 780});
  game.Until("GameEntry_1000", 20);
  EXPECT_EQ(Reported("Nothing goes on in the machine"), 1U) << "the fault is reported";
  Enter();
}

// After some taps, the game leaves a machine that seems to be stuck. Coins that fly show that the machine isn't stuck.
TEST_F(MachineFixture, TapsWhileCoinsFlyDontLeaveTheMachine) {
  game.Wait(2);
  System<ISlotGameSystem>()->BettingDisplayStatus = BettingDisplayStatus::InSpin;
  SlotGame::instance->SplashChangeState(SplashType::LineAfter, true);
  Node& board = *SlotGame::instance->node;
  const auto coin = MakeTemplate("Coin", [](Node& root) { root.SetSize({50, 50}); });
  Fly({20, board.Position()}, {.what = coin, .layer = &board, .to = board.Parent(), .apart = 1}).Detach();
  for (int i = 0; i < 8; ++i) {
    game.TapAt({360, 780});
    game.Wait(2);
  }
  EXPECT_TRUE(game.Sees("UIBottomNormalNode"));
}

struct NoNetwork : BaseUDSocket {
  bool Connect(const std::string&, std::int32_t) override { return false; }
  void Close() override {}
  bool SendMsg(std::string_view) override { return false; }
  bool GetIsConnected() const override { return false; }
};

// The machine may reconnect while the dialog about the lost connection (UINetTip) is open. The reels must not start
// meanwhile.
TEST_F(MachineFixture, NothingSpinsWhileTheConnectionIsReportedAsLost) {
  const auto played = [] { return System<IAutoSpinSystem>()->AutoSpinTimes(); };
  Wish("nothing\nnothing\nnothing\nnothing\nnothing\nnothing\n");
  PlayByItself();
  game.Until([] { return Model<ISlotGameModel>()->ReqSpining.Value(); });
  const auto network = std::exchange(linkHost.makeSocket, [] { return std::make_shared<NoNetwork>(); });
  link->Close();
  game.Until("UINetTip", 29);
  linkHost.makeSocket = network;
  const int before = played();
  game.Until([&] { return !game.Sees("UINetTip") || played() > before; }, 20);
  EXPECT_EQ(played(), before);
  game.Until([&] { return played() > before + 1; }, 30);
  EXPECT_FALSE(game.Sees("UINetTip"));
  EXPECT_EQ(Reported("SpinTimeOutEvent"), 1U);
}

// The server pays for free games, but its reply is lost while the connection stays open.
TEST_F(MachineFixture, ALostPaymentLeadsBackToTheLogin) {
  InjectNetworkFaults();
  link->Close();
  game.Wait(5);
  Wish("free game\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("CollectTitle");
  plan = {.trouble = NetworkFault::Lost, .frame = 1};
  const auto isReported = [&] {
    if (game.Sees("ButtonCollect")) game.Tap("ButtonCollect");
    return game.Sees("UINetTip");
  };
  game.Until(isReported, 40);
  game.Tap("UINetTip/btnSure");
  game.Until("BtnLater");
  game.Tap("BtnLater");
  GoIn();
  EXPECT_TRUE(IsIdle());
  EXPECT_EQ(Reported("SpinTimeOutEvent"), 1U);
}

TEST_F(MachineFixture, SpinLooksUsableOnlyWhenItCanBePressed) {
  const Ref<Button> spin = game.Find("ButtonSpin").Get<Button>();
  for (const PopUpPriority what : {PopUpPriority::Level, PopUpPriority::LevelRush, PopUpPriority::Award}) {
    const QueuedPopUp shown(what, *SlotGame::instance);
    game.Wait(0.5);
    EXPECT_EQ(System<ISlotGameSystem>()->CanStartSpin(), what != PopUpPriority::Award);
    EXPECT_EQ(spin->Usable(), what != PopUpPriority::Award);
  }
  game.Wait(0.1);
  EXPECT_TRUE(spin->Usable());
}

struct AtLevel30 {
  AtLevel30() { Player::newcomer.level = 30; }
};
struct HighBets : AtLevel30, MachineFixture {};

TEST_F(HighBets, EndAutomaticPlayWhenTheCoinsRunShort) {
  // finishes a mission, so that a pop-up about the mission also opens at the end of the turn
  TriggerEvents("missions 1\n");
  Wish("nothing\nnothing\nnothing\nnothing\n");
  System<IBetSystem>()->SetMaxBet();
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  game.Wait(1);
  PlayByItself();
  game.Until("UILobbyShop");
  game.Wait(1);
  const std::int64_t left = ServerValue();
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  game.Wait(15);
  EXPECT_FALSE(game.Sees("UILobbyShop")) << "it was closed before";
  EXPECT_EQ(ServerValue(), left) << "spins with a bet that nobody chose";
  EXPECT_EQ(System<IBetSystem>()->GetCurBet(), bet);
  EXPECT_FALSE(Model<ISlotGameModel>()->IsAutoSpin());
}

TEST_F(MachineFixture, PanelsAtTheTopBarCloseWithIt) {
  const auto moves = [&](bool away) {
    GameApp::Interface().SendEvent(
        TopBottomMoveDisappearEvent{.Disappear = away, .DisappearTime = 0.2F, .Type = 1, .IsTop = true});
    game.Wait(1);
  };
  for (const auto& [button, wayOut] : {std::pair("LvlBtn", "UILevelTip/Mask"), {"BtnMenu", "UITop_Menu/Close"}}) {
    SCOPED_TRACE(button);
    game.Tap(button);
    game.Until(wayOut);
    game.Wait(1);
    moves(true);
    EXPECT_FALSE(game.Sees(wayOut));
    moves(false);
  }
}

struct SpinsOnEach : MachineFixture, testing::WithParamInterface<const char*> {
  SpinsOnEach() : MachineFixture(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, SpinsOnEach, testing::Values("1000", "1001"),
                         [](const auto& row) { return FolderNumber(row.param); });

TEST_P(SpinsOnEach, ALostConnectionCostsNoSecondStake) {
  // at the lowest bet, the player reaches no new level, whose reward would change the balance
  System<IBetSystem>()->SetMinBet();
  for (const double moment : {0.0, 0.02, 0.1, 0.5, 2.0}) {
    SCOPED_TRACE("lost after " + std::to_string(moment));
    Wish("nothing\nnothing\n");
    const std::int64_t before = ServerValue();
    game.Tap("ButtonSpin");
    game.Wait(moment);
    link->Close();
    game.Wait(5);
    game.Until([&] { return IsIdle(); }, 100);
    EXPECT_EQ(ServerValue(), before - 10000);
    game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
  }
  Wish("free game\nwin 3\n");
  game.Tap("ButtonSpin");
  for (int i = 0; i < 4; ++i) {
    game.Wait(5 + Any(50) / 10.0);
    link->Close();
  }
  game.Until([&] { return IsIdle(); }, 600);
  game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
}

TEST_P(SpinsOnEach, ARefusedSpinLandsAndTheNextOneCanBegin) {
  const std::int64_t coins = ServerValue();
  System<IBetSystem>()->SetMaxBet();
  while (ServerValue() >= System<IBetSystem>()->GetCurBet()) {
    PlayTurn("nothing\n");
  }
  Model<IUserModel>()->Gold(coins);  // the game shows enough coins for the bet, but the server has fewer
  const std::int64_t left = ServerValue();
  game.Tap("ButtonSpin");
  game.Until("UIToast", 3);
  game.Wait(5);
  FinishTurn(false);
  EXPECT_EQ(ServerValue(), left);
  System<IBetSystem>()->SetMinBet();
  PlayTurn("nothing\n");
  EXPECT_NE(ServerValue(), left);
}

struct FreeGamesOnEach : MachineFixture, testing::WithParamInterface<const char*> {
  FreeGamesOnEach() : MachineFixture(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, FreeGamesOnEach, testing::Values("1006", "1007", "1011"),
                         [](const auto& row) { return FolderNumber(row.param); });

TEST_P(FreeGamesOnEach, WaitForAPlayerWhoLeftBeforeTheyBegan) {
  Wish("free game");
  game.Tap("ButtonSpin");
  game.Until("ButtonCollect", 100);
  Leave();
  GoIn();
  game.Until("ButtonCollect", 100);
  game.Wait(10);
  const auto& free = Model<ISlotGameModel>()->FreeGame;
  EXPECT_EQ(*free->freeSpins, *free->totalFreeSpins);
  FinishTurn(false);
  game.Expect("GoldValue", CoinsOnScreen(ServerValue()));
}

struct Saucers_10023 : MachineFixture {
  Saucers_10023() : MachineFixture("1023") {}
};

// While a panel is open, the reels wait, but the saucer flies on. The spin must still land afterwards.
TEST_F(Saucers_10023, ASpinBehindAPanelLandsOnceThatIsClosed) {
  constexpr double kFlightTime = 8;
  Wish("blue 1");
  game.Tap("ButtonSpin");
  const Ref<UIPanel> page = LayerManager::OpenPanel(Define::C_Layer::LayerID::UISet);
  game.Wait(kFlightTime);
  page->CloseSelf();
  FinishTurn(false);
}

struct Trains_10080 : MachineFixture {
  Trains_10080() : MachineFixture("1080") {}
};

// The free spins themselves win nothing, so the shown win is that of the bonus.
TEST_F(Trains_10080, AFreeSpinsBonusIsShownAsItsWin) {
  Wish("pick\nbonus 1\nnothing\nnothing\nnothing\nnothing\n");
  game.Tap("ButtonSpin");
  game.Until("freeButton", 60);
  game.Tap("freeButton");
  const auto slot = Model<ISlotGameModel>();
  AdvanceUntil([&] { return bool(slot->HasBonusGame); });
  AdvanceUntil([&] { return !slot->HasBonusGame; }, 200);
  EXPECT_TRUE(slot->HasFreeGame);
  AdvanceUntil([&] { return game.Sees("UIBigWin"); });
  FinishTurn(false);
  EXPECT_EQ(Coins(), ServerValue());
}

struct Fireballs_10050 : MachineFixture {
  Fireballs_10050() : MachineFixture("1050") {}
};

TEST_F(Fireballs_10050, TheSideWheelStopsOnItsPrize) {
  constexpr int kGiven = 3007;
  constexpr float kInside = 10;
  Wish("free game\nwheel 0 " + std::to_string(kGiven) + "\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("SideWheel/Light");
  const Node& window = game.Find("SideWheel/Window");
  std::vector<int> seen;
  for (const AbstractSlotSymbol* const symbol : window.GetAllBelow<AbstractSlotSymbol>())
    if (std::abs(symbol->node->Position().y - window.Position().y) < kInside) seen.push_back(symbol->SymbolId);
  EXPECT_EQ(seen, std::vector{kGiven});
}

TEST_F(Fireballs_10050, ABonusWinDuringFreeGamesIsAddedAtTheirEnd) {
  constexpr double kPauseBeforeNextSpinLands = 1.5;
  const auto slot = Model<ISlotGameModel>();
  Wish("free game\nwheel 0 3000\n");
  game.Tap("ButtonSpin");
  AdvanceUntil("LinkGame");
  const std::int64_t before = slot->GetTotalWin();
  AdvanceUntil([&] { return !slot->HasBonusGame; });
  game.Wait(kPauseBeforeNextSpinLands);
  EXPECT_EQ(slot->GetTotalWin(), before);
  EXPECT_TRUE(game.Sees("ColumnWin0"));
  FinishTurn(false);
  EXPECT_EQ(Coins(), ServerValue());
}

struct Robots_10057 : MachineFixture {
  Robots_10057() : MachineFixture("1057") {}
};

TEST_F(Robots_10057, AFreeSpinKeepsItsNumberWhenItAddsSpins) {
  Wish("free 1\nplus 2\n");
  game.Tap("ButtonSpin");
  TextSteps shown;
  const auto isNext = [&] {
    PressOn();
    if (!game.Sees("TextFreeGame")) return false;
    Add(shown, game.Text("TextFreeGame"));
    return shown.back().starts_with("2");
  };
  game.Until(isNext, 100);
  EXPECT_EQ(shown, (TextSteps{"1 / 8", "1 / 9", "1 / 10", "2 / 10"}));
}

struct Savanna_10035 : MachineFixture {
  Savanna_10035() : MachineFixture("1035") {}
};

TEST_F(Savanna_10035, ADamagedReplyOfThePreviousMachineDoesNoHarm) {
  Leave();
  const auto slot = Model<ISlotGameModel>();
  slot->HasFreeGame = true;
  slot->FreeGame.clear();  // as after a damaged reply
  GoIn();
  game.Until("ButtonSpin");
}
