// Tests the bars above and below a machine's reels, in the whole running game.

#include "slot/events/bars.h"
#include "../null_parts.h"
#include "api/account.h"
#include "api/auto_spin.h"
#include "api/bets.h"
#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lobby_changes.h"
#include "api/machine.h"
#include "api/machine_events.h"
#include "api/plat_config.h"
#include "api/product_model.h"
#include "api/rank.h"
#include "api/server_clock.h"
#include "api/slot.h"
#include "api/spin_finish.h"
#include "api/storage.h"
#include "api/top_labels.h"
#include "api/user.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/templates.h"
#include "engine/ui.h"
#include "features/gifts/gift_model.h"
#include "features/promotions/clevel_system.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "player/config/qh_model.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/bars/top_labels.h"
#include "slot/board/slot_game.h"
#include "slot/events/board.h"
#include "slot/events/table.h"
#include "slot/events/wins.h"
#include "slot/machine/turn_total.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"

using namespace std::string_literals;

namespace {

struct Bars : GameFixture {
  ~Bars() override {
    if (Node* const machine = Node::FindActive("UIEntry_10000")) machine->Destroy();
    engine.RunFrame(0.01);  // runs a frame in which the machine's destroyed parts end
  }
  void Login() {
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("GameEntry_1000");
  }
  void Enter(const std::string& results = {}) {
    if (!game.Sees("GameEntry_1000")) Login();
    game.Tap("GameEntry_1000");
    game.Until("ButtonSpin");
    game.Gone("UILoadingTable");
    if (!results.empty()) ASSERT_TRUE(ReplaceFile(Folders::Persistent() + "/next_spins.txt", results));
  }
  template <class T>
  static Ref<T> Model() {
    return GameApp::Interface().GetModel<T>();
  }
  template <class T>
  static Ref<T> System() {
    return GameApp::Interface().GetSystem<T>();
  }
  static std::string Shown(std::int64_t coins) { return Coins::TransGoldValue(coins, 12); }
  // True when nothing is under way and the player can spin again.
  bool AtRest() const {
    return SlotGame::instance && SlotGame::instance->Spinable() && !QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin) &&
           !Model<ISlotGameModel>()->HasFreeGame && game.Sees("ButtonSpin") && !game.Sees("UIBigWin") &&
           !game.Sees("UICollectCoin") && !IsCovered();
  }
  // Plays until `there` returns true. Meanwhile, collects wins and closes pop-ups.
  void PlayUntil(const std::function<bool()>& there, double seconds = 60) {
    game.Until(
        [&] {
          for (const char* const collect : {"UIFreeDialog_10000/ButtonCollect", "UIJPDialog_10000/ButtonCollect",
                                            "UIAward/BtnCollect", "UIWishGem/btn_close"})
            if (game.Sees(collect)) game.TapAt(Input::WorldToScreen(game.Find(collect).WorldRect().Center()));
          return there();
        },
        seconds);
  }
  void PlayOut() {
    do {
      PlayUntil([this] { return AtRest(); }, 300);
      game.Wait(3);  // until all amounts on the screen have been counted up
    } while (!AtRest());
  }
};

TEST_F(Bars, ShowWhatTheGatewayPaysAfterEveryKindOfTurn) {
  Enter("nothing\nwin 1\nwin 4\nwin 30\njackpot 1\nfree game\nnothing\nwin 2\n");
  for (int turn = 0; turn < 8; ++turn) {
    const std::int64_t before = Coins(), bet = System<IBetSystem>()->GetCurBet();
    game.Tap("ButtonSpin");
    ASSERT_TRUE(SlotGame::instance->InSpin) << "turn " << turn;
    PlayOut();
    EXPECT_EQ(game.Text("CoinPlace/GoldValue"), Shown(Coins())) << "turn " << turn;
    const std::int64_t won = Model<ISlotGameModel>()->GetTotalWin();
    EXPECT_EQ(game.Text("TextTotalWin"), won > 0 ? Shown(won) : "") << "turn " << turn;
    if (turn == 0) EXPECT_EQ(Coins(), before - bet);
  }
  EXPECT_NE(game.Text("Lvl"), "LV.1") << "levels were reached on the way";
}

// The win is announced again while the bar counts it up. The bar must still show the whole sum.
TEST_F(Bars, AWinThatIsAnnouncedTwiceIsShownWhole) {
  constexpr std::int64_t kWon = 5000;  // small enough that the count also shows a number that begins with 4,9
  Enter();
  Model<ISlotGameModel>()->AddTotalWin(kWon);
  GameApp::Interface().SendEvent(AddTotalWinEvent{.AddWin = kWon, .RollingTime = 1});
  game.Until([&] { return game.Text("TextTotalWin").starts_with("4,9"); });
  GameApp::Interface().SendEvent(BottomRollingEvent{.RollingTime = 1});
  game.Wait(2);
  EXPECT_EQ(game.Text("TextTotalWin"), Shown(kWon));
}

// A large win has its own sounds. When it is added to the bar after its celebration, the sound of an earlier small win
// must not return.
TEST_F(Bars, OnlySmallWinsAreCountedWithTheirSound) {
  constexpr std::int64_t kWon = 5000;
  Enter();
  const auto isHeardAt = [this](const auto& event) {
    Model<ISlotGameModel>()->AddTotalWin(kWon);
    GameApp::Interface().SendEvent(event);
    game.Wait(0.2);
    return IsHeard("th10000_win");
  };
  EXPECT_TRUE(isHeardAt(AddTotalWinEvent{.AddWin = kWon, .RollingTime = 1, .WinType = int(UIBigWinType::SMALL)}));
  game.Wait(2);
  EXPECT_FALSE(isHeardAt(BottomRollingEvent{.RollingTime = 1}));
}

// If the machine were told twice that it is visible, it would greet the player twice, and request its features again.
TEST_F(Bars, AMachineIsToldOnceThatItCanBeSeen) {
  Login();
  int told = 0;
  Object listener;
  GameApp::Interface().RegisterEvent<HideLoadingTableEvent>(listener, [&](const HideLoadingTableEvent&) { ++told; });
  Enter();
  game.Wait(5);
  EXPECT_EQ(told, 1);
}

TEST_F(Bars, AFreeGameShowsItsWinsAfterReentry) {
  Enter("free game\nwin 3\nnothing\nnothing\n");
  game.Tap("ButtonSpin");
  PlayUntil([] { return Model<ISlotGameModel>()->HasFreeGame && Model<ISlotGameModel>()->GetTotalWin() > 0; });
  game.Wait(8);
  System<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000");
  game.Gone("UILoadingTable");
  // Simulates a restart of the game, which clears this status. Re-entry must restore the bar from the server's reply
  // alone.
  System<ISlotGameSystem>()->BettingDisplayStatus = BettingDisplayStatus::Empty;
  game.Tap("GameEntry_1000");
  game.Until("TextTotalWin");
  game.Gone("UILoadingTable");
  game.Wait(0.1);
  EXPECT_GT(Model<ISlotGameModel>()->GetTotalWin(), 0);
  EXPECT_EQ(game.Text("TextTotalWin"), Shown(Model<ISlotGameModel>()->GetTotalWin()));
  PlayOut();
  game.Tap("ButtonSpin");
  game.Wait(0.5);
  EXPECT_TRUE(IsHeard("th10000_basegame"));
}

TEST_F(Bars, ABigWinIsNamedByItsWholeSumAndCountedEvenly) {
  constexpr double kCountTime = 25;  // seconds for wins of 30 bets and more
  Enter();
  const std::int64_t bet = System<IBetSystem>()->GetCurBet(), whole = 60 * bet;
  System<ISlotGameSystem>()->ShowBigWinAsync(bet, whole, false, UILevel::PopUI).Detach();
  game.Until("UIBigWin/TextTotalWin");
  for (const double part : {0.25, 0.5, 0.75}) {
    game.Wait(kCountTime / 4);
    EXPECT_EQ(game.Text("UIBigWin/Title"), "UNLIMITED WIN");
    std::string sum = game.Text("UIBigWin/TextTotalWin");
    std::erase(sum, ',');
    EXPECT_NEAR(std::stod("0" + sum) / 1000 / double(whole), part, 0.02);
  }
}

TEST_F(Bars, TheWinOfFreeGamesIsCelebratedAfterTheirDialog) {
  Enter("free game\nwin 60\n");
  game.Tap("ButtonSpin");
  PlayUntil([&] { return game.Sees("UIFreeDialog_10000/Collect"); }, 400);
  PlayUntil([&] { return game.Sees("UIBigWin"); });
  PlayUntil([&] { return AtRest(); });
  EXPECT_EQ(game.Text("TextTotalWin"), Shown(Model<ISlotGameModel>()->GetTotalWin()));
  EXPECT_FALSE(game.Sees("NodeFree"));
  EXPECT_TRUE(game.Find("ButtonAddBet").Get<Button>()->Usable());
}

// The game suggests a higher bet after a win. In this test, the server allows one suggestion a day.
TEST_F(Bars, SuggestAHigherBetAfterAWin) {
  Player::newcomer.level = 5, Player::newcomer.coins = 8'000'000;
  Enter("nothing\nwin 2\nwin 2\n");
  const auto isSuggested = [] { return System<ISpinFinishSystem>()->IsShowAddBet.Value(); };
  for (const bool comes : {false, true, false}) {
    game.Tap("ButtonSpin");
    EXPECT_FALSE(isSuggested());
    PlayOut();
    EXPECT_EQ(isSuggested(), comes);
  }
}

TEST_F(Bars, ANiceWinDoesNotHideItsLinesNorTheNextHintItsSum) {
  Player::newcomer.level = 5, Player::newcomer.coins = 8'000'000;
  Enter("win 2 4\n");
  game.Tap("ButtonSpin");
  game.Until("UIBigWin", 20);
  game.Wait(1);
  const SlotGame& board = *SlotGame::instance;
  EXPECT_FALSE(game.Sees("UIBigWin/Shade"));
  EXPECT_GE(game.Find("UIBigWin/Meter").WorldRect().Bottom(),
            board.node->ToWorld(Vec2{0, board.VisibleArea(0).Top()}).y);
  game.Until("UINiceWin_Text/TextTotalWin2");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UINiceWin_Text/TextTotalWin2"), Shown(Model<ISlotGameModel>()->GetTotalWin()));
  game.Until("UIGuideAddBet/Bubble", 5);
  EXPECT_EQ(game.Text("TextTotalWin"), Shown(Model<ISlotGameModel>()->GetTotalWin()));
  EXPECT_LE(game.Find("UIGuideAddBet/Bubble").WorldRect().Top(), game.Find("InfoTotalWin").WorldRect().Bottom());
}

// When another player logs in, the previous player's largest bet and reel speed must not count any more.
TEST_F(Bars, TheNextPlayerHasSeparateBetsAndSpeed) {
  Player::newcomer.level = 60;
  Enter();
  System<ISlotGameSystem>()->SetSelectSpinIndex(2);
  System<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000");
  game.Gone("UILoadingTable");
  LogOut();
  SetGuest("777");
  Player::newcomer.level = 30;
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  EXPECT_LT(System<IBetSystem>()->GetCurBet(), 1) << "it would be the bet after a hunt";
  Enter();
  EXPECT_FALSE(Model<ISlotGameModel>()->IsMaxBetChange);
  EXPECT_TRUE(Model<ISlotGameModel>()->LevelUpChangeMaxBetCache.empty());
  EXPECT_EQ(Model<ISlotGameModel>()->SelectSpinIndex, 0);
}

// NICE WIN counts up from the sum of the turn's earlier wins. Celebrations of larger wins count up from zero.
TEST_F(Bars, AWinIsCountedFromItsBeginning) {
  struct Win {
    std::int64_t bets, before, begins;
  };
  Enter();
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  for (const Win win : {Win{4, 3, 3}, Win{12, 9, 0}}) {
    TurnTotal::Restore(-Model<ISlotGameModel>()->GetTotalWin());
    TurnTotal::Restore((win.before + win.bets) * bet);
    System<ISlotGameSystem>()->ShowBigWinAsync(bet, win.bets * bet, false, UILevel::PopUI).Detach();
    game.Until("UIBigWin/TextTotalWin");
    game.Wait(0.1);
    std::string sum = game.Text("UIBigWin/TextTotalWin");
    std::erase(sum, ',');
    EXPECT_EQ(std::stoll("0" + sum) / 1000 / bet, win.begins) << sum;
    game.Wait(1);
    game.Tap("UIBigWin/ButtonClose");
    game.Gone("UIBigWin");
  }
}

TEST_F(Bars, TheLevelsBarIsGoldenWhileExperienceCountsDouble) {
  constexpr int kDouble = int(Define::C_Common::PropId::DOUBLE_EXP);
  Enter();
  const auto colour = [this] { return game.Find("UITop_Normal/Process").Get<Image>()->color; };
  const Color usual = colour();
  const auto end = std::int32_t(System<IServerClock>()->GetServerTime() + 60);
  Model<IProductModel>()->AddPropExpireInfos(
      {PlatEvent::ExpireProp{.propID = kDouble, .subPropID = 1, .expireTime = end, .totalNum = 1}});
  EXPECT_NE(colour(), usual);
  Model<IProductModel>()->RemovePropExpireInfo(kDouble, 1);
  GameApp::Interface().SendEvent(UpdateDoubleEvent{});
  EXPECT_EQ(colour(), usual);
}

TEST_F(Bars, OnePressEndsABigWinUnlessItIsTooEarly) {
  constexpr double kTooEarly = 0.6, kMaxTime = 4;  // in seconds; without the press, counting up the win would take 25
  Enter();
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  System<ISlotGameSystem>()->ShowBigWinAsync(bet, 60 * bet, false, UILevel::PopUI).Detach();
  game.Until("UIBigWin/TextTotalWin");
  game.Wait(kTooEarly);
  game.Tap("UIBigWin/ButtonClose");
  game.Wait(1);
  EXPECT_NE(game.Text("UIBigWin/TextTotalWin"), Shown(60 * bet));
  game.Tap("UIBigWin/ButtonClose");
  game.Until([&] { return game.Text("UIBigWin/TextTotalWin") == Shown(60 * bet); }, 1);
  game.Gone("UIBigWin", kMaxTime);
}

TEST_F(Bars, AutomaticPlayCountsAWinAsLongAsAnyOther) {
  constexpr double kCountTime = 5;  // seconds until the win is counted up
  Enter("win 3 4\n");
  game.Hold("ButtonSpin", 1.6);
  game.Wait(0.7);
  game.Tap("BottomTimes/Button0");
  game.Until("UIBigWin");
  game.Wait(kCountTime - 0.5);
  EXPECT_TRUE(game.Sees("UIBigWin"));
  game.Gone("UIBigWin", 3);
}

TEST_F(Bars, ARefusedFreeSpinDoesNotCountTheLastWinAgain) {
  Enter("free game\n");
  game.Tap("ButtonSpin");
  const Ref<ISlotGameModel> slot = Model<ISlotGameModel>();
  PlayUntil([&] { return slot->FreeGame && *slot->FreeGame->freeSpins < *slot->FreeGame->totalFreeSpins; });
  game.Until([] { return !SlotGame::instance->InSpin; }, 60);
  slot->FreeGame->baseWin = 5000;
  const std::int64_t before = slot->GetTotalWin();
  const auto answer = std::exchange(slot->SpinResult, {});
  GameApp::Interface().SendEvent(SpinEndEvent{.Slot = SlotGame::instance});
  EXPECT_EQ(slot->GetTotalWin(), before);
  slot->SpinResult = answer;
}

// The balance must be right even if the player taps all the time.
TEST_F(Bars, AnyTapAtAnyTimeLeavesTheBalanceRight) {
  constexpr int kTurns = 100;
  constexpr const char* kPlaces[] = {"ButtonSpin", "ButtonStop",           "spinButtonMask",
                                     "ButtonFast", "InfoFast/ButtonFast3", "ButtonTipBet"};
  Enter();
  System<IBetSystem>()->SetMinBet();
  std::mt19937 random(99);
  for (int turn = 0; turn < kTurns; ++turn) {
    game.Tap("ButtonSpin");
    for (int tap = 0; tap < 12; ++tap) {
      game.Wait(double(random() % 100) / 100);
      const char* const name = kPlaces[random() % std::size(kPlaces)];
      if (game.Sees(name)) game.TapAt(Input::WorldToScreen(game.Find(name).WorldRect().Center()));
    }
    PlayOut();
    ASSERT_EQ(game.Text("CoinPlace/GoldValue"), Shown(Coins())) << "turn " << turn;
  }
}

TEST_F(Bars, ALongPressOffersAutomaticSpinsWhichEndByThemselves) {
  std::string results;
  for (int i = 0; i < 30; ++i) results += i % 3 ? "nothing\n" : "win 1\n";
  Enter(results);
  int spins = 0;
  GameApp::Interface().RegisterEvent<SpinStartEvent>(*SlotGame::instance, [&](const SpinStartEvent&) { ++spins; });
  game.Hold("ButtonSpin", 1.4);  // too short for the menu, so it counts as a short press
  EXPECT_EQ(spins, 1);
  PlayOut();
  game.Hold("ButtonSpin", 1.6);
  EXPECT_EQ(spins, 1) << "releasing a long press starts no spin";
  game.Wait(0.7);
  game.Tap("BottomTimes/Button0");
  game.Until("ButtonStop");
  game.Until("ButtonSpin", 200);
  EXPECT_EQ(spins, 11);
  PlayOut();

  game.Hold("ButtonSpin", 1.6);
  game.Wait(0.7);
  game.PressKey("escape");  // closes the menu without a choice
  game.Wait(0.7);
  game.Tap("ButtonSpin");
  EXPECT_EQ(spins, 12);
  PlayOut();

  game.Hold("ButtonSpin", 3);  // the menu stays open, however long the button is held
  game.Wait(0.7);
  game.Tap("BottomTimes/Button5");
  game.Until([&] { return spins == 14; });
  EXPECT_EQ(game.Text("ButtonStop/loop"), "AUTO");
  game.Tap("ButtonStop");
  PlayOut();
  EXPECT_EQ(spins, 14) << "the first press of stop ends the run";
}

TEST_F(Bars, SlidingOffTheSpinButtonStartsNoSpin) {
  Enter("nothing\n");
  const Vec2 at = Input::WorldToScreen(game.Find("ButtonSpin").WorldRect().Center()), away = at + Vec2{0, 400};
  Input::FeedDown(at);
  game.Wait(0.2);
  Input::FeedMove(away);
  Input::FeedUp(away);
  game.Wait(0.2);
  EXPECT_FALSE(SlotGame::instance->InSpin);
  game.Tap("ButtonSpin");
  EXPECT_TRUE(SlotGame::instance->InSpin);
}

TEST_F(Bars, ABetNeedsEnoughCoins) {
  Enter("nothing\n");
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  Model<IUserModel>()->Gold(bet - 1);
  game.Tap("ButtonSpin");
  EXPECT_FALSE(SlotGame::instance->InSpin);
  Model<IUserModel>()->Gold(bet);
  game.Tap("ButtonSpin");
  EXPECT_TRUE(SlotGame::instance->InSpin);
}

TEST_F(Bars, TheRedPulseDoesNotGiveAwayAWin) {
  Enter("nothing\n");
  const auto user = Model<IUserModel>();
  const Text& balance = *game.Find("CoinPlace/GoldValue").Get<Text>();
  const std::int64_t win = user->Gold() - System<IBetSystem>()->GetCurBet();
  user->HideCoins(win);
  game.Wait(0.5);
  EXPECT_LT(balance.color.g, 1);
  user->RevealCoins(win);
  game.Wait(0.5);
  EXPECT_EQ(balance.color.g, 1);
}

TEST_F(Bars, ThePlayerLeavesBetweenSpinsOnly) {
  Enter("nothing\nnothing\n");
  game.Tap("BtnMenu");
  const auto canLeave = [this] {
    const bool can = game.Find("UITop_Menu/Exit").Get<Button>()->Usable();
    EXPECT_EQ(game.Sees("UITop_Menu/disPlay"), can);
    EXPECT_EQ(game.Sees("UITop_Menu/noDisPlay"), !can);
    return can;
  };
  EXPECT_TRUE(canLeave());
  game.Tap("UITop_Menu/Close");
  game.Tap("ButtonSpin");
  game.Tap("BtnMenu");
  EXPECT_FALSE(canLeave());
  PlayOut();
  EXPECT_TRUE(canLeave());
}

TEST_F(Bars, ANewLevelsBetIsCountedWithTheOthers) {
  Enter("nothing\n");
  game.Gone("ButtonBar");
  auto bets = Model<ISlotGameModel>()->BetList();
  const auto addOne = [&] {
    bets.push_back(2 * bets.back());
    Model<ISlotGameModel>()->BetList(bets);
  };
  addOne();
  game.Tap("ButtonTipBet");
  game.Until("ButtonBar");
  EXPECT_THAT(game.Text("ButtonBar/Title0"), testing::EndsWith("OF " + std::to_string(bets.size())));
  addOne();
  EXPECT_THAT(game.Text("ButtonBar/Title0"), testing::EndsWith("OF " + std::to_string(bets.size())));
}

TEST_F(Bars, GemsThatANewLevelOpensFindRoomBelowTheBet) {
  Enter("nothing\n");
  TriggerEvents("levels 20\n");
  game.Tap("ButtonSpin");
  game.Wait(2);
  game.Until([] { return System<ILevelSystem>()->LvlQueueCount() == 0; }, 90);
  for (const char* const button : {"ButtonTipBet", "ButtonAddBet"}) {
    game.Tap(button);
    game.Until("GemCaption");
    const Rect gems = game.Find("nWish").WorldRect(), bet = game.Find("textBet0").WorldRect();
    EXPECT_LE(gems.y + gems.height, bet.y) << button;
  }
}

TEST_F(Bars, ABetThatWasChangedIsShownForAWhile) {
  Enter("nothing\n");
  game.Gone("ButtonBar");
  const auto& bets = Model<ISlotGameModel>()->BetList();
  System<IBetSystem>()->SetCurBet(bets.front(), false);
  game.Tap("ButtonReduceBet");  // at the lowest bet, this button leads to the highest one
  game.Until("ButtonBar");
  EXPECT_EQ(game.Text("textBet0"), "60,000K");
  EXPECT_EQ(System<IBetSystem>()->GetCurBet(), bets.back());
  EXPECT_FALSE(game.Find("ButtonMaxBet").Get<Button>()->Usable());
  game.Wait(0.5);
  EXPECT_EQ(game.Find("stampFill").Get<Image>()->fillAmount, 1);
  game.Wait(2);
  game.Tap("ButtonAddBet");
  game.Wait(2);
  EXPECT_TRUE(game.Sees("ButtonBar")) << "each change lets it stay anew";
  game.Tap("ButtonSpin");
  game.Wait(0.5);
  EXPECT_FALSE(game.Sees("ButtonBar"));
}

// --- What the server can switch on ---

struct CardMode : QHModel {
  bool GetShowAutoSpinCfg() override { return true; }
};

TEST_F(Bars, EachStepOfPlayChangesOnlyItsOwnParts) {
  constexpr const char *kTurns =
                           "ButtonReduceBet: usable -> off\n"
                           "ButtonAddBet: usable -> off\n"
                           "ButtonMaxBet: usable -> off\n"
                           "ButtonStop: there, STOP\n",
                       *kRests =
                           "ButtonReduceBet: off -> usable\n"
                           "ButtonAddBet: off -> usable\n"
                           "ButtonMaxBet: off -> usable\n"
                           "ButtonSpin: there, SPIN HOLD FOR AUTO\n";
  Player::newcomer.level = 30;  // the lowest bet at this level is 10M
  Enter("nothing\nwin 1\nfree game\nnothing\n");
  System<IBetSystem>()->SetMinBet();
  game.Wait(4);  // until the panel with the new bet has closed
  Changes balance(game, "CoinPlace"), level(game, "LvlBtn"), bottom(game, "UIBottomNormalNode");
  const auto told = [&bottom] {  // returns what has changed in the bottom bar, except for rows with league points
    std::istringstream lines(bottom.ReadNew());
    std::string all;
    for (std::string line; std::getline(lines, line);)
      if (!line.starts_with("Row")) all += line + "\n";
    return all;
  };
  const auto spin = [&] {
    game.Tap("ButtonSpin");
    game.Wait(0.3);
  };
  const auto won = [] {
    const std::int64_t total = Model<ISlotGameModel>()->GetTotalWin();
    return total > 0 ? Shown(total) : "";
  };
  spin();
  EXPECT_EQ(told(), "InfoTips: gone\nButtonSpin: gone\n"s + kTurns);
  EXPECT_EQ(level.ReadNew(),
            "Process: gone\n"
            "Lvl: LV.30 -> 0%\n");
  PlayOut();
  EXPECT_EQ(told(), "ButtonStop: gone\n"s + kRests);
  EXPECT_EQ(level.ReadNew(),
            "Process: there\n"
            "Lvl: 0% -> LV.30\n");
  EXPECT_EQ(balance.ReadNew(), "GoldValue: 1,000,000,000 -> 990,000,000\n");

  spin();
  EXPECT_EQ(told(), "ButtonSpin: gone\n"s + kTurns);
  PlayOut();
  const std::string first = won(), coins = game.Text("GoldValue");
  EXPECT_EQ(told(), "ButtonStop: gone\nTextTotalWin:  -> " + first + "\n" + kRests);
  EXPECT_EQ(balance.ReadNew(), coins == "990,000,000" ? "" : "GoldValue: 990,000,000 -> " + coins + "\n");

  game.Hold("ButtonSpin", 1.6);
  game.Wait(0.7);
  EXPECT_EQ(told(), "BottomTimes: there, AUTO SPINS 10 20 50 100 500 UNTIL STOP\n");
  game.Tap("ButtonFast");
  game.Wait(0.7);
  EXPECT_EQ(told(),
            "BottomTimes: gone\n"
            "InfoFast: there\n");
  game.Tap("InfoFast/ButtonFast3");
  game.Wait(0.7);
  EXPECT_EQ(told(),
            "InfoFast: gone\n"
            "ImageFast: chevrons_1 -> chevrons_3\n");

  spin();
  game.Until("UIFreeDialog_10000/ButtonCollect", 60);
  EXPECT_EQ(told(), "ButtonSpin: gone\nTextTotalWin: " + first + " -> " + won() + "\n" + kTurns);
  PlayUntil([&] { return game.Sees("TextFreeGame") && SlotGame::instance->InSpin; });
  game.Wait(0.5);
  EXPECT_EQ(told(),
            "NodeMain: gone\n"
            "NodeFree: there, FREE GAMES 1 / " +
                std::to_string(*Model<ISlotGameModel>()->FreeGame->totalFreeSpins) + " TOTAL BET 10,000,000\n");
}

// When the player changes the bet, a bar shows the bet's place among all bets, and which gems can be won with it.
TEST_F(Bars, TheBetsBarShowsThePlaceOfEachBet) {
  Player::newcomer.level = 200;
  Enter("nothing\n");
  const auto& bets = Model<ISlotGameModel>()->BetList();
  System<IBetSystem>()->SetMinBet();
  const auto press = [&](const char* button) {
    game.Tap(button);
    game.Wait(0.5);
  };
  press("ButtonReduceBet");
  Changes bar(game, "ButtonBar");
  const auto title = [&](std::size_t place) { return FormatText("BET {0} OF {1}", place, bets.size()); };
  const auto told = [&](std::size_t from, std::size_t to) {
    const auto part = [&](std::size_t place) { return std::lround(100.0 * double(place) / double(bets.size())); };
    return FormatText("Title0: {0} -> {1}\ntextBet0: {2} -> {3}\nstampFill: {4}% -> {5}%\n", title(from), title(to),
                      Coins::TransGoldValue(bets[from - 1], 9), Coins::TransGoldValue(bets[to - 1], 9), part(from),
                      part(to));
  };
  press("ButtonReduceBet");
  EXPECT_EQ(bar.ReadNew(), "spTip0: gone\n" + told(bets.size(), bets.size() - 1) +
                               "StampCaption: MOST STAMPS AT THIS BET -> HIGHER BETS WIN MORE STAMPS\n"
                               "GemCaption: BEST GEMS AT THIS BET -> HIGHER BETS WIN BETTER GEMS\n"
                               "spTip1: there, ALL GEMS CAN STILL BE WON\n");
  press("ButtonReduceBet");
  EXPECT_EQ(bar.ReadNew(), told(bets.size() - 1, bets.size() - 2));
  press("ButtonAddBet");
  EXPECT_EQ(bar.ReadNew(),
            "spTip1: gone\n" + told(bets.size() - 2, bets.size() - 1) + "spTip0: there, ALL GEMS CAN BE WON\n");
  game.Wait(1);
  EXPECT_EQ(bar.ReadNew(), "spTip0: gone\n");
  game.Wait(3);
  EXPECT_FALSE(game.Sees("ButtonBar"));
}

TEST_F(Bars, ALargeBetNeedsAConfirmationOnceADay) {
  Player::newcomer.level = 30;  // allows large bets
  Enter();
  const Ref<IBetSystem> bets = System<IBetSystem>();
  const std::int64_t before = bets->GetCurBet();
  const auto press = [this] {
    game.Tap("ButtonMaxBet");
    game.Wait(1);
    return game.Sees("UITip");
  };
  ASSERT_TRUE(press());
  game.Tap("UITip/BtnCancel");
  game.Gone("UITip");
  EXPECT_EQ(bets->GetCurBet(), before);
  ASSERT_TRUE(press()) << "a refusal is no answer for the day";
  game.Tap("UITip/BtnSure");
  game.Gone("UITip");
  EXPECT_EQ(bets->GetCurBet(), bets->GetMaxBet());
  bets->SetCurBet(before, false);
  EXPECT_FALSE(press());
  EXPECT_EQ(bets->GetCurBet(), bets->GetMaxBet());
}

// --- Where automatic play wants a month card ---

struct Card : GiftModel {
  bool has = false;
  bool HasMonthCard() const override { return has; }
  std::int64_t GetEndTime() const override { return 4'000'000'000'000; }
};

TEST_F(Bars, RulesOfAutomaticPlayNeedACardAndAreKept) {
  game.Until("BtnLogin");
  auto& card = *new Card;
  GameApp::Interface().RegisterModel<IQHModel>(new CardMode);
  GameApp::Interface().RegisterModel<IGiftModel>(&card);
  Enter();
  EXPECT_TRUE(game.Sees("NodeMain/ImageLock"));
  game.Tap("BtnAutoSpinEntry");
  game.Until("BtnGo");
  EXPECT_FALSE(game.Sees("BtnSure"));
  card.has = true;
  GameApp::Interface().SendEvent(MonthCardChangeEvent{});
  EXPECT_FALSE(game.Sees("NodeMain/ImageLock"));

  EXPECT_EQ(game.Text("lSliderLose"), "50%");
  EXPECT_EQ(game.Text("lSliderSpin"), "50");
  EXPECT_TRUE(game.Sees("BtnSpinOn")) << "a rule is off at first";
  game.Drag("SliderSpin/Handle", {-400, 0});
  EXPECT_EQ(game.Text("lSliderSpin"), "10");
  EXPECT_TRUE(game.Sees("BtnSpinOff")) << "the slider switches the rule on";
  game.Tap("UIThemeAutoSpin/ButtonFast3");
  game.Tap("BtnSure");
  game.Until("BtnAutoSpinStop");
  EXPECT_EQ(game.Text("lLeftTime"), "10");
  EXPECT_TRUE(SlotGame::instance->InSpin);
  EXPECT_EQ(Model<ISlotGameModel>()->SpinSpeed(), 1.5F);
  const LocalAutoSpinData kept = System<IStorageSystem>()->GetDataById<LocalAutoSpinData>("ThemeAutoSpin");
  EXPECT_TRUE(kept.bDKSpin);
  EXPECT_FALSE(kept.bDKWin);
  EXPECT_EQ(kept.fSpin, 1);
  game.Until("BtnAutoSpinEntry", 400);
  EXPECT_EQ(System<IAutoSpinSystem>()->AutoSpinTimes(), 10);
}

// --- The labels below the coins ---

struct LabelContent : Component {
  void OnWake() override { AddText(node, "what", {180, 40}, node->name); }
};
struct RankContent : LabelContent, IRankLabel {
  int bets = 0, plays = 0;
  void OnBetChange() override { ++bets; }
  void PlayAnim() override { ++plays; }
};
struct Activities : CLevelSystem {
  bool pyramid = false;
  bool IsActiveOpen(CLevel kind) override { return pyramid && kind == CLevel::Pyramid; }
};

struct ToolColumn : NullThemeToolSystem {
  Node* GetRankFlyArea() override { return Node::FindActive("UIBottomNormalNode"); }
};

struct Labels : Bars {
  Activities* const activities = new Activities;

  void Enter() {
    Login();
    Templates::Add<LabelContent>("UIThemeUser");
    Templates::Add<RankContent>("UIThemeRank");
    Templates::Add<LabelContent>("UIThemePyramid");
    GameApp::Interface().RegisterSystem<ICLevelSystem>(activities);
    constexpr int kLeague = 15;
    auto& road = Model<IPlatConfig>()->PlatCfg()->roadCfg;
    road.insert(road.begin(), PlatEvent::UserNoviceRoadCfg{.pluginID = kLeague, .needLv = 5});
    Bars::Enter("nothing\n");
  }
  // Returns the names of all visible labels.
  static std::string Shown() {
    std::string shown;
    for (const auto* content : Node::FindActive("UITop_Normal")->GetAllBelow<LabelContent>())
      if (GroupsOver(*content->node).alpha > 0) shown += content->node->Parent()->name;
    return shown;
  }
  template <class Event>
  static void Tell(Event event) {
    GameApp::Interface().SendEvent(std::move(event));
  }
  static RankContent& Rank() { return *Node::FindActive("UITop_Normal")->GetBelow<RankContent>(); }
};

TEST_F(Labels, TurnForAWhileAndBackUnlessThePlayerChooses) {
  Enter();
  EXPECT_EQ(Shown(), "nUsers") << "the league is locked";
  Model<ILevelModel>()->PerformLevel(5);
  game.Tap("ButtonReduceBet");
  EXPECT_EQ(Shown(), "nRanks");
  game.Wait(3.2);
  EXPECT_EQ(Shown(), "nUsers");

  activities->pyramid = true;
  game.Wait(1.2);
  EXPECT_EQ(Shown(), "nPyramids") << "it began while the player was at the machine";
  const NotifyTopTurnEvent turn{.playTime = 1, .label = EnumUserLabel::Rank};
  Tell(turn);
  EXPECT_EQ(Shown(), "nPyramids") << "too soon";
  game.Wait(5);
  Tell(turn);
  EXPECT_EQ(Shown(), "nRanks");
  Tell(NotifyTopTurnEvent{.playTime = 1, .label = EnumUserLabel::User, .bForce = true});
  EXPECT_EQ(Shown(), "nUsers");
  game.Wait(4.2);
  EXPECT_EQ(Shown(), "nPyramids") << "a turn within a turn leads back to where both began";

  game.Wait(5);
  const auto winAtTheTable = [](std::int64_t userID) {
    Tell(NotifyCbSyncEvent{Slot2::Rsp_NotifyCbSync{.master = Slot2::TCbUser{.userID = userID}}});
  };
  winAtTheTable(Model<IAccountModel>()->UserID());
  EXPECT_EQ(Shown(), "nPyramids");
  winAtTheTable(1);
  EXPECT_EQ(Shown(), "nUsers") << "another player's";

  game.Wait(11);
  Tell(turn);
  game.Tap("LabelHelper/Left");
  game.Wait(6);
  EXPECT_EQ(Shown(), "nUsers") << "the player's choice stays";

  game.Tap("LabelHelper/Right");
  game.Tap("LabelHelper/Right");
  EXPECT_EQ(Shown(), "nPyramids");
  activities->pyramid = false;
  Tell(NotifyTopLabbelEvent{.bActive = false, .label = EnumUserLabel::Pyramid});
  game.Wait(1.2);
  EXPECT_EQ(Shown(), "nUsers") << "it is over";
}

TEST_F(Labels, PointsOfASpinArriveAtItsEnd) {
  Enter();
  Tell(RankMachineOutPointEvent{});  // has no effect while the league is locked
  Model<ILevelModel>()->PerformLevel(5);
  Tell(ChangeThemeRankShow{});
  EXPECT_EQ(Shown(), "nRanks");
  const int before = Rank().plays;
  Tell(SpinEndEvent{});
  game.Wait(3);
  EXPECT_EQ(Rank().plays, before);
  Tell(RankMachineOutPointEvent{});
  game.Wait(3);
  EXPECT_EQ(Rank().plays, before);
  GameApp::Interface().RegisterSystem<IThemeToolSystem>(new ToolColumn);
  Tell(SpinEndEvent{});
  game.Wait(1.2);
  EXPECT_TRUE(game.Sees("pbRankFly")) << "on its way";
  EXPECT_EQ(Rank().plays, before);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("pbRankFly"));
  EXPECT_EQ(Rank().plays, before + 1);
}

}  // namespace
