#pragma once

#include <random>

#include "api/game_app.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/user.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/tween.h"
#include "engine/ui/screen.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/panels/turns.h"

// A player who spins and taps wherever he likes, while the gateway brings him every kind of result.
struct Spins : WholeGame {
  std::string machine;  // its number at the server
  std::mt19937 chance{unsigned(Wanted("SEED", 7))};
  std::shared_ptr<BaseUDSocket> link;  // to the gateway; it can be cut
  const std::string folder = Folders::Persistent();

  explicit Spins(std::string number = "1000") : machine(std::move(number)) {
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
    GoIn();
    FinishTurn(false);
  }
  void GoIn() {
    game.Until("GameEntry_" + machine);
    game.Gone("UILoadingTable");
    game.Wait(1);  // today's banners have come, and the tiles stand still
    game.Tap("GameEntry_" + machine + "/BtnEntry");
    game.Until([] { return !Model<ISlotGameModel>()->BetList().empty(); });
    game.Gone("UILoadingTable");
  }
  // As when the server ends his visit.
  void Leave() {
    System<IMachineSystem>()->ReqLeaveTable(false);
    game.Until("GameEntry_" + machine);
  }
  void Wish(const std::string& results) { ASSERT_TRUE(ReplaceFile(folder + "/next_spins.txt", results)); }

  // Nothing of the last turn is left, and the next one can begin.
  bool IsIdle() const {
    const auto slot = Model<ISlotGameModel>();
    return System<ISlotGameSystem>()->MayBegin() && !Turn::IsAwaited(Comes::AfterSpin) && !slot->HasFreeGame &&
           !slot->HasBonusGame && System<ISlotGameSystem>()->BettingDisplayStatus == BettingDisplayStatus::Empty &&
           !game.Sees("UIBigWin") && game.Sees("ButtonSpin");
  }
  virtual void Watch() {}  // a frame of a turn
  // Presses what the machine waits for, sooner or later.
  void PressOn() {
    for (const char* const button :
         {"ButtonCollect", "UIWheel_10001/ButtonSpin", "UIWishGemGet/btn_pass", "UISocialTip/btnClose",
          "UILobbyShop/btn_close", "UIGrowthFundPassCollect/CloseBtn", "UIGrowthFundMain/CloseBtn"})
      if (Any(20) == 0 && game.Sees(button)) game.TapAt(Input::WorldToScreen(game.Find(button).WorldRect().Center()));
    // What many turns have earned him elsewhere.
    if (const char* const award = "UIAward/BtnCollect"; game.frames % 20 == 0 && game.Sees(award))
      game.TapAt(Input::WorldToScreen(game.Find(award).WorldRect().Center()));
  }
  void FinishTurn(bool isRestless) {
    const auto tap = [&] {
      if (isRestless && Any(20) == 0) game.TapAt(Any(2) == 0 ? Vec2{360, 780} : Vec2{580, 160});
      PressOn();
      Watch();
      return IsIdle();
    };
    try {
      game.Until(tap, 600);
    } catch (const DriveFailure&) {
      const auto slot = Model<ISlotGameModel>();
      FAIL() << "the turn does not end; the board " << (SlotGame::instance->Spinable() ? "can" : "cannot")
             << " spin, waits for "
             << (slot->ReqSpining.Value()            ? "an answer"
                 : Turn::IsAwaited(Comes::AfterSpin) ? "pop-ups"
                                                     : "-")
             << ", shows " << int(System<ISlotGameSystem>()->BettingDisplayStatus) << "\n"
             << Covering() << game.Tree("PopUI") << game.Tree("SystemUI").substr(0, 1000);
    }
  }

  std::int64_t AtGateway() const {
    Database base(folder + "/players.db");
    return std::get<std::int64_t>(base.Run("SELECT coins FROM players").front().front());
  }
  std::string Written(std::int64_t coins) const { return Coins::TransGoldValue(coins, 12); }

  // What keeps him from pressing what he sees.
  std::string Covering() const {
    std::string path;
    const Vec2 at = game.Sees("ButtonCollect") ? Input::WorldToScreen(game.Find("ButtonCollect").WorldRect().Center())
                                               : ScreenSize() / 2;
    for (const Node* node = Input::At(at); node; node = node->Parent()) path = "/" + node->name + path;
    return path + " would be pressed\n";
  }

  // Spins with any of these results, now and then tapping about. After each, the gateway's balance is shown.
  void Play(int spins, const std::vector<std::string>& results) {
    spins = Wanted("SPINS", spins);
    std::size_t nodes = 0, timers = 0, tweens = 0;
    for (int i = 0; i < spins; ++i) {
      const std::string& result = results[std::size_t(Any(int(results.size())))];
      SCOPED_TRACE("spin " + std::to_string(i) + ": " + result);
      Wish(result + "\n");
      game.Tap("ButtonSpin");
      ASSERT_NO_FATAL_FAILURE(FinishTurn(Any(2) == 0));
      ASSERT_EQ(Model<IUserModel>()->Gold(), AtGateway());
      ASSERT_NO_THROW(game.Expect("GoldValue", Written(AtGateway()))) << game.Text("GoldValue");
      if (i == spins / 3) nodes = engine.NodeCount(), timers = TimerCount(), tweens = Tweens::Count();
    }
    game.Wait(3);
    EXPECT_LE(engine.NodeCount(), nodes + 200);  // pools may still fill; panels left behind would be more
    EXPECT_LE(TimerCount(), timers + 5);
    EXPECT_LE(Tweens::Count(), tweens + 5);
    EXPECT_EQ(failures, std::vector<std::string>{});
  }
};
