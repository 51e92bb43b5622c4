#include "api/machine.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "engine/audio.h"
#include "framework/ui_kit.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "screen_log.h"
#include "slot/board/slot_game.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"

struct Piggy_10001 : MachineFixture {
  Piggy_10001() : MachineFixture("1001") {}
};

TEST_F(Piggy_10001, TheBalanceShownIsTheGateways) {
  Play(40, {"nothing", "coins 2", "coins 5", "coins 8", "win 1", "win 3", "win 12", "win 40", "jackpot 0", "jackpot 1",
            "map", "wheel 4", "wheel 1", "free game", "stage 3", "stage 7", "stage 12 5"});
}

// The dialog before free games lists the boosters that the player has found: two at step 3 of the map, four at step 12.
TEST_F(Piggy_10001, TheBuildingsFreeGamesNameTheBoostersOnTheWayThere) {
  for (const auto& [stage, boosters] : {std::pair("stage 3", "xx..."), {"stage 12", "xxxx."}}) {
    ScreenLog story{"UISuperFreeDialog_10001/boosterCollect{}"};
    PlayTurn(stage);
    EXPECT_THAT(story.ReadNew(), testing::HasSubstr(boosters)) << stage;
  }
}

// After the dialog, locks on some rows open with a delay. An earlier press on STOP must not shorten this delay.
TEST_F(Piggy_10001, StopBeforeADialogDoesNotHurryWhatFollowsIt) {
  Wish("stage 7 4\nnothing\n");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return PressThere("ButtonStop"), game.Sees("UISuperFreeDialog_10001"); });
  game.Wait(0.5);
  game.Tap("UISuperFreeDialog_10001/ButtonCollect");
  game.Until("Wave");
  game.Gone("Wave");
  game.Wait(0.5);
  const auto opens = [] { return IsHeard("th10001_supergame_unlock"); };
  EXPECT_FALSE(opens());
  game.Until(opens, 2);
}

TEST_F(Piggy_10001, TheServerNamesTheBetsThatOpenTheMeterAndTheJackpots) {
  const Ref<ISlotGameModel> slot = Model<ISlotGameModel>();
  slot->BonusLevel({1, 2, 3, 4, 5});
  EXPECT_EQ(slot->UnLockJPList, (std::vector<std::int64_t>{1, 2, 4, 5}));
  EXPECT_EQ(slot->UnLockBgCoin, 3);
  slot->BonusLevel({6, 7});  // missing levels become 0, which means open at every bet
  EXPECT_EQ(slot->UnLockJPList, (std::vector<std::int64_t>{6, 7, 0, 0}));
  EXPECT_EQ(slot->UnLockBgCoin, 0);
}

TEST_F(Piggy_10001, ReelsPromiseCoinsOrWithTheKeyAJackpot) {
  const struct {
    const char* name;
    std::vector<std::vector<int>> reels;
    int stopAfter;       // number of landed reels after which the player presses STOP; -1: never
    const char* lights;  // the anticipation after each reel; "c": for coins, "j": for a jackpot, "-": none
    bool consoles;       // whether the screen shows "keep going"
  } kCases[] = {
      {"nothing", {{1, 2, 3}, {4, 5, 6}, {1, 2, 3}, {4, 5, 6}, {1, 2, 3}}, -1, "-----", false},
      {"coins", {{2001, 2, 3}, {2001, 5, 6}, {2002, 2, 3}, {4, 5, 6}, {1, 2, 3}}, -1, "--cc-", true},
      {"coins late", {{2001, 2, 3}, {4, 5, 6}, {2001, 2, 3}, {2002, 5, 6}, {1, 2, 3}}, -1, "---c-", true},
      {"the key", {{10, 2, 3}, {2001, 2001, 6}, {2001, 2, 3}, {4, 5, 6}, {1, 2, 3}}, -1, "---j-", false},
      {"coins, cut short", {{2001, 2, 3}, {2001, 5, 6}, {2002, 2, 3}, {4, 5, 6}, {1, 2, 3}}, 2, "--c--", false}};
  // Leaves the machine, and enters again after registering a listener. So the test gets each reply before the machine
  // does, and can change the reels.
  Leave();
  std::vector<std::vector<int>> reels;
  GameApp::Interface().RegisterEvent<RspNotifyCommonSpinEvent>(
      *UIKit::Root().node, [&](const RspNotifyCommonSpinEvent& event) {
        if (event.IsReEnter || event.State != E_FEATURE_GAME::FeatureMainGame) return;
        for (std::size_t i = 0; i < reels.size(); ++i)
          Model<ISlotGameModel>()->MainGame->wheel->reels[i]->symbols = reels[i];
      });
  GoIn();
  int landed = 0;
  const auto land = [&](const auto&) { ++landed; };
  const auto normal = GameApp::Interface().RegisterEvent<ReelFallBottomEvent>(*SlotGame::instance, land);
  const auto fast = GameApp::Interface().RegisterEvent<ReelFastFallBottomEvent>(*SlotGame::instance, land);
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.name);
    Wish("nothing\n");
    reels = c.reels;
    game.Tap("ButtonSpin");
    landed = 0;
    std::string lights;
    bool isConsoled = false;
    const auto watch = [&] {
      while (int(lights.size()) < landed) {
        lights += game.Sees("tingPai") ? 'c' : game.Sees("tingPaiJackpot") ? 'j' : '-';
        if (landed == c.stopAfter + 1) game.Tap("ButtonStop");
      }
      isConsoled |= IsHeard("th10001_Keep going");
      return IsIdle();
    };
    game.Until(watch);
    EXPECT_EQ(lights, c.lights);
    EXPECT_EQ(isConsoled, c.consoles);
    game.Until([] { return !IsHeard("th10001_Keep going"); });
  }
}
