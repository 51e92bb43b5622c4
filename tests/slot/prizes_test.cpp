// Prizes of a feature are paid one by one, and jackpots above the reels show what can be won.

#include "../ui/panel_fixture.h"
#include "api/bets.h"
#include "engine/templates.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/board/object_pool.h"
#include "slot/commands.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/events/turn.h"
#include "slot/events/wins.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/saved_progress.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

namespace {

struct Prizes : PanelFixture {
  Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  Node& node = *Node::Create("machine");

  Prizes() {
    AbstractSlotLocalCfg::Make<AbstractSlotLocalCfg>();
    static std::int64_t answers = 0;
    slot->SpinResult = Slot2::Rsp_Spin{.curMill = ++answers};
  }
};

struct Walk : Prizes {
  PrizeSequence walk;
  SavedProgress<> paid{"paid"};
  std::int64_t sum = 0;

  Walk() {
    walk.pay = [this](std::int64_t coins) { sum += coins; };
    walk.show = [this](const Prize& prize) { return Show(prize); };
  }
  Task<> Show(Prize prize) {
    story += prize.jackpot ? "jackpot " : std::to_string(prize.coins) + " ";
    if (prize.jackpot) co_return co_await DelayManager::WaitTimeAsync(1);  // a jackpot's dialog can't be skipped
    co_await MachineState::SkippableWait(1);
  }
  static std::vector<Prize> All() {
    return {{.at = {0, 0}, .coins = 5},
            {.at = {1, 0}, .jackpot = {Slot2::TJpWin{.jpId = 1, .jpWin = 100}}},
            {.at = {2, 0}, .coins = 7},
            {.at = {2, 1}, .coins = 9}};
  }
};

TEST_F(Walk, ReentryShowsTheRestAndNothingTwice) {
  std::string passed;
  walk.passed = [&](const Prize& prize) { passed += std::to_string(prize.at.x) + std::to_string(prize.at.y) + " "; };
  auto* const machine = node.Add<AbstractMonoController>();
  const RoutineId left = machine->StartRoutine(PayPrizes(All(), paid, walk));
  Run(1.5);
  machine->StopRoutine(left);
  EXPECT_EQ(TakeLog(), "5 jackpot ");
  sum = 0;
  machine->StartRoutine(PayPrizes(All(), paid, walk));
  EXPECT_EQ(sum, 5) << "the prizes that were shown before, at once";
  Run(5);
  EXPECT_EQ(TakeLog(), "jackpot 7 9 ");
  EXPECT_EQ(sum, 121);
  EXPECT_EQ(passed, "00 ");
}

TEST_F(Walk, StopSkipsNoPrize) {
  auto* const machine = node.Add<AbstractMonoController>();
  machine->StartRoutine(PayPrizes(All(), paid, walk));
  Run(0.5);
  MachineState::SkipStep();
  Run(0.2);
  EXPECT_EQ(TakeLog(), "5 jackpot ");
  Run(1);
  EXPECT_EQ(TakeLog(), "7 9 ");
  EXPECT_EQ(sum, 121);
}

// The spin before the bonus has also won jackpot 1. This must not count as one of the bonus's three wins.
TEST_F(Prizes, EachJackpotIsShownOnceDespiteReentry) {
  const Ref<ISlotGameSystem> game = GameApp::Interface().GetSystem<ISlotGameSystem>();
  const auto told = [] {
    const msg::Sub<Slot2::TJpWin> mini = Slot2::TJpWin{.jpId = 1, .jpWin = 100}, grand = Slot2::TJpWin{.jpId = 4};
    JackpotWins wins({mini, grand, mini, mini});
    std::string all;
    for (const int jackpot : {1, 1, 4, 1}) all += wins.Next(jackpot).isTold ? "told " : "new ";
    EXPECT_EQ(NotCollected({mini, grand, mini, mini}).size(), std::size_t(std::ranges::count(all, 'w')));
    return all;
  };
  const auto collect = [](int jackpot) { GameApp::Interface().SendCommand<ReSetJpCommand>(jackpot); };
  game->LocalCurStatus(E_FEATURE_GAME::FeatureMainGame);
  collect(1);
  game->LocalCurStatus(E_FEATURE_GAME::FeatureBonusGame);
  EXPECT_EQ(told(), "new new new new ");
  collect(1), collect(1);
  EXPECT_EQ(told(), "told told new new ");
  collect(4);
  EXPECT_EQ(told(), "told told told new ");
}

TEST_F(Prizes, FlightsArriveOneAfterTheOtherWhereTheyBelong) {
  Node& box = *Node::Create("box", &node);
  box.SetPosition({300, 200, 0});
  const auto coin = MakeTemplate("coin", [](Node&) {});
  BEObjectPool::CreatePool(coin, 1);
  std::size_t nodes = 0;
  const auto fly = [&](double seconds) {
    node.Add<AbstractMonoController>()->StartRoutine(
        Fly({{0, 0, 0}, {0, 100, 0}},
            {.what = coin, .layer = &node, .to = &box, .apart = 0.5F, .arrived = [&](std::size_t i) {
               story += std::to_string(i) + " ";
             }}));
    Run(seconds);
  };
  fly(1.2);
  EXPECT_EQ(TakeLog(), "0 ");
  Run(0.5);
  EXPECT_EQ(TakeLog(), "1 ");
  nodes = engine.NodeCount();
  fly(2);
  EXPECT_EQ(TakeLog(), "0 1 ");
  EXPECT_EQ(engine.NodeCount(), nodes);
}

TEST_F(Prizes, NothingArrivesInAMachineThatWasLeft) {
  for (const bool isLeft : {false, true}) {
    Node& total = *Node::Create("total", &node);
    FlyCopy(*Node::Create("coin", &node), {}, total, [&] { story += "arrived "; });
    Run(0.1);
    if (isLeft) total.Destroy();
    Run(2);
    EXPECT_EQ(TakeLog(), isLeft ? "" : "arrived ");
  }
}

// Two jackpots are multiples of the bet, one climbs, and one is locked. The screen shows all amounts times 1000.
TEST_F(Prizes, JackpotsShowWhatABonusCanWinUntilTheTurnGoesOn) {
  slot->JpMultiple = {{1, 10, 0}, {2, 20, 1}, {4, 100, 2}, {5, 1000, 3}};
  slot->UnLockJPList = {INT64_MAX, INT64_MAX, 1000, 5000};
  std::vector<JackpotBar::Row> rows;
  for (const int type : {1, 2, 4, 5})
    rows.push_back({.type = type, .score = Node::Create("score", &node)->Add<Text>(), .isFixed = type < 3});
  const auto shown = [&] {
    std::string all;
    for (const auto& row : rows) all += row.score->GetText() + " ";
    return all;
  };
  auto* const bar = node.Add<JackpotBar>();
  bar->Fill(rows);
  const auto bet = [](std::int64_t coins) {
    GameApp::Interface().GetSystem<IBetSystem>()->SetCurBet(coins, false);
    GameApp::Interface().SendEvent(BetChangeEvent{.CurBet = coins, .MaxBet = 10000});
  };
  bet(1000);
  Run(0.2);
  EXPECT_TRUE(shown().starts_with("10,000,000 20,000,000 1")) << shown();
  EXPECT_EQ(bar->Locked(), (std::vector{false, false, false, true}));

  slot->BonusGame = Slot2::TBonusGame{.bet = 6000};  // a bet that opens all jackpots
  for (const std::int64_t win : {0, 0, 123'456, 777'777})
    slot->BonusGame->jpShow.emplace_back(Slot2::TJpWin{.jpWin = win});
  const auto goOn = [](E_FEATURE_GAME state) {
    GameApp::Interface().GetSystem<ISlotGameSystem>()->LocalCurStatus(state);
    GameApp::Interface().SendEvent(RspNotifyCommonSpinEvent{.State = state, .isChangeNext = true});
  };
  goOn(E_FEATURE_GAME::FeatureBonusGame);
  bet(3000);
  Run(1);
  EXPECT_EQ(shown(), "60,000,000 120,000,000 123,456,000 777,777,000 ");
  EXPECT_EQ(bar->Locked(), std::vector(4, false));
  GameApp::Interface().SendCommand<ReSetJpCommand>(2);  // the player has collected the third jackpot
  goOn(E_FEATURE_GAME::FeatureBonusGame);               // makes the bar show the new amounts
  EXPECT_EQ(shown(), "60,000,000 120,000,000 600,000,000 777,777,000 ");
  slot->FreeGame = Slot2::TFreeGame{.bet = 5000};  // a higher bet, which also opens the last jackpot
  goOn(E_FEATURE_GAME::FeatureFreeGame);
  Run(0.2);
  EXPECT_TRUE(shown().starts_with("50,000,000 100,000,000 5")) << shown();
  EXPECT_EQ(bar->Locked(), std::vector(4, false));
  goOn(E_FEATURE_GAME::FeatureNone);
  Run(0.2);
  EXPECT_TRUE(shown().starts_with("30,000,000 60,000,000 3")) << shown();
  EXPECT_EQ(bar->Locked(), (std::vector{false, false, false, true}));
}

}  // namespace
