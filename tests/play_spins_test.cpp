#include <cstdlib>
#include <random>

#include "app/game_app.h"
#include "app/interfaces/slot.h"
#include "app/interfaces/user.h"
#include "engine/folders.h"
#include "engine/tween.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "slot/board/slot_game.h"

// A player who spins and taps wherever he likes, while the gateway brings him every kind of result.
struct Spins : WholeGame {
  std::mt19937 chance{7};
  const std::string folder = Folders::Persistent();

  Spins() {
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
    game.Until([&] { return IsIdle(); }, 60);
  }
  void Leave() {
    game.Tap("BtnMenu");
    game.Tap("UITop_Menu/Exit");
    game.Until("GameEntry_1000");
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
    game.Until(tap, 1200);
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
  const char* const wanted = std::getenv("SPINS");
  const int spins = wanted ? std::atoi(wanted) : 60;
  System<ISlotGameSystem>()->SetSelectSpinIndex(2);
  std::size_t nodes = 0, timers = 0, tweens = 0;
  for (int i = 0; i < spins; ++i) {
    const std::string result = kResults[Any(std::size(kResults))];
    SCOPED_TRACE("spin " + std::to_string(i) + ": " + result);
    Wish(result + "\n");
    game.Tap("ButtonSpin");
    ASSERT_NO_THROW(FinishTurn(Any(2) == 0)) << game.Tree("PopUI");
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
