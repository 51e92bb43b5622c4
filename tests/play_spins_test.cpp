#include <cstdlib>
#include <random>

#include "app/game_app.h"
#include "app/interfaces/slot.h"
#include "app/interfaces/user.h"
#include "engine/folders.h"
#include "engine/tween.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "protocol/ThemeCommon.msg.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"

// A player who spins and taps wherever he likes, while the gateway brings him every kind of result.
struct Spins : WholeGame {
  std::mt19937 chance{7};
  std::shared_ptr<BaseUDSocket> link;  // to the gateway; it can be cut
  const std::string folder = Folders::Persistent();

  Spins() {
    linkHost.makeSocket = [this, make = linkHost.makeSocket] { return link = make(); };
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    Enter();
  }
  template <class T>
  static auto Model() {
    return GameApp::Interface().GetModel<T>();
  }
  template <class T>
  static auto System() {
    return GameApp::Interface().GetSystem<T>();
  }
  int Any(int below) { return int(chance() % unsigned(below)); }

  void Enter() {
    game.Until("GameEntry_1000");
    game.Gone("UILoadingTable");
    game.Tap("GameEntry_1000/BtnEntry");
    game.Until([] { return !Model<ISlotGameModel>()->BetList().empty(); });
    game.Gone("UILoadingTable");
    FinishTurn(false);
  }
  void Wish(const std::string& results) { ASSERT_TRUE(ReplaceFile(folder + "/next_spins.txt", results)); }

  // Nothing of the last turn is left, and the next one can begin.
  bool IsIdle() const {
    const auto slot = Model<ISlotGameModel>();
    const Ref<SlotGame> board = SlotGame::instance;
    return board && board->Spinable() && !slot->SpinResult && !slot->ReqSpining.Value() && !slot->WaitingPopUI &&
           !slot->HasFreeGame && System<ISlotGameSystem>()->BettingDisplayStatus == BettingDisplayStatus::Empty &&
           !game.Sees("UIBigWin") && game.Sees("ButtonSpin");
  }
  void FinishTurn(bool isRestless) {
    const auto tap = [&] {
      if (isRestless && Any(20) == 0) game.TapAt(Any(2) == 0 ? Vec2{360, 780} : Vec2{580, 1400});
      return IsIdle();
    };
    try {
      game.Until(tap, 600);
    } catch (const DriveFailure&) {
      const auto slot = Model<ISlotGameModel>();
      FAIL() << "the turn does not end; the board " << (SlotGame::instance->Spinable() ? "can" : "cannot")
             << " spin, waits for "
             << (slot->ReqSpining.Value() ? "an answer"
                 : slot->WaitingPopUI     ? "pop-ups"
                                          : "-")
             << ", shows " << int(System<ISlotGameSystem>()->BettingDisplayStatus) << "\n"
             << game.Tree("PopUI");
    }
  }

  std::int64_t AtGateway() const {
    Database base(folder + "/players.db");
    return std::get<std::int64_t>(base.Run("SELECT coins FROM players").front().front());
  }
  std::string Written(std::int64_t coins) const { return System<ISlotGameSystem>()->TransGoldValue(coins, 12); }
};

TEST_F(Spins, TheBalanceShownIsTheGateways) {
  const char* const kResults[] = {"nothing",   "nothing",   "win 1",     "win 2",     "win 5",
                                  "win 10",    "win 30",    "win 50",    "free game", "jackpot 0",
                                  "jackpot 1", "jackpot 2", "jackpot 3", "jackpot 4"};
  const char* const wanted = std::getenv("SPINS");  // thousands, for a long run by hand
  const int spins = wanted ? std::atoi(wanted) : 60;
  System<ISlotGameSystem>()->SetSelectSpinIndex(2);
  std::size_t nodes = 0, timers = 0, tweens = 0;
  for (int i = 0; i < spins; ++i) {
    const std::string result = kResults[Any(std::size(kResults))];
    SCOPED_TRACE("spin " + std::to_string(i) + ": " + result);
    Wish(result + "\n");
    game.Tap("ButtonSpin");
    ASSERT_NO_FATAL_FAILURE(FinishTurn(Any(2) == 0));
    ASSERT_EQ(Model<IUserModel>()->Gold(), AtGateway());
    ASSERT_NO_THROW(game.Expect("GoldValue", Written(AtGateway()))) << game.Text("GoldValue");
    if (i == spins / 3) nodes = engine.NodeCount(), timers = TimerCount(), tweens = Tweens::Count();
  }
  game.Wait(3);
  EXPECT_LE(engine.NodeCount(), nodes + 60);
  EXPECT_LE(TimerCount(), timers + 5);
  EXPECT_LE(Tweens::Count(), tweens + 5);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Spins, AFreeGameGoesOnWhereItWasLeft) {
  for (const int left : {0, 1, 3}) {
    SCOPED_TRACE("left after free spin " + std::to_string(left));
    Wish("free game\nwin 3\nwin 12\n");
    const std::int64_t before = AtGateway();
    game.Tap("ButtonSpin");
    const auto played = [&] {
      const auto free = Model<ISlotGameModel>()->FreeGame;
      return Model<ISlotGameModel>()->HasFreeGame && free && *free->totalFreeSpins - *free->freeSpins == left;
    };
    game.Until(played, 100);
    game.Wait(Any(30) / 10.0);
    System<ISlotGameSystem>()->ReqLeaveTable(false);  // as when the server ends his visit
    game.Until("GameEntry_1000");
    game.Gone("UILoadingTable");
    game.Tap("GameEntry_1000/BtnEntry");
    game.Until([] { return Model<ISlotGameModel>()->HasFreeGame; });
    FinishTurn(false);
    EXPECT_GE(AtGateway(), before + (3 + 12 - 1) * 30000);
    EXPECT_EQ(Model<IUserModel>()->Gold(), AtGateway());
    game.Expect("GoldValue", Written(AtGateway()));
  }
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// The win of a spin holds its jackpots already.
TEST_F(Spins, AJackpotBesideAFreeGameIsShownOnce) {
  Wish("free game\n");
  game.Tap("ButtonSpin");
  game.Until([] { return Model<ISlotGameModel>()->HasFreeGame; });
  Slot2::TThemeInfo& result = *Model<ISlotGameModel>()->MainGame;
  const std::int64_t jackpot = 20 * System<IBetSystem>()->GetCurBet();
  result.jpWin.push_back(Slot2::TJpWin{.jpId = 1, .jpWin = jackpot, .jpMulti = 1});
  result.baseWin = result.baseWin + jackpot;
  const std::string won = Written(result.baseWin);
  game.Until("UIBigWin", 60);
  std::string shown;
  const auto leaves = [&] {
    if (!game.Sees("UIBigWin")) return true;
    shown = game.Text("UIBigWin/TextTotalWin");
    return false;
  };
  game.Until(leaves, 30);
  EXPECT_EQ(shown, won);
}

TEST_F(Spins, ALostConnectionCostsNoSecondStake) {
  System<IBetSystem>()->SetMinBet();  // no level is reached
  for (const double moment : {0.0, 0.02, 0.1, 0.5, 2.0}) {
    SCOPED_TRACE("lost after " + std::to_string(moment));
    Wish("nothing\nnothing\n");
    const std::int64_t before = AtGateway();
    game.Tap("ButtonSpin");
    game.Wait(moment);
    link->Close();
    game.Wait(5);
    game.Until([&] { return IsIdle(); }, 100);
    EXPECT_EQ(AtGateway(), before - 10000);
    game.Expect("GoldValue", Written(AtGateway()));
  }
  Wish("free game\nwin 3\n");
  game.Tap("ButtonSpin");
  for (int i = 0; i < 4; ++i) {
    game.Wait(5 + Any(50) / 10.0);
    link->Close();
  }
  game.Until([&] { return IsIdle(); }, 600);
  game.Expect("GoldValue", Written(AtGateway()));
}

TEST_F(Spins, ARefusedSpinLandsAndTheNextOneCanBegin) {
  const std::int64_t coins = AtGateway();
  System<IBetSystem>()->SetMaxBet();
  while (AtGateway() >= System<IBetSystem>()->GetCurBet()) {
    Wish("nothing\n");
    game.Tap("ButtonSpin");
    FinishTurn(false);
  }
  Model<IUserModel>()->Gold(coins);  // the game believes that there are enough
  const std::int64_t left = AtGateway();
  game.Tap("ButtonSpin");
  game.Until("UIToast", 3);
  game.Wait(5);
  FinishTurn(false);
  EXPECT_EQ(AtGateway(), left);
  System<IBetSystem>()->SetMinBet();
  game.Tap("ButtonSpin");
  FinishTurn(false);
  EXPECT_NE(AtGateway(), left);
}
