#include "api/machine.h"
#include "engine/audio.h"
#include "slot/events.h"
#include "spins_fixture.h"
#include "themes/theme10001/define.h"

// The piggy machine, played in the whole game.
struct Piggy : Spins {
  Piggy() : Spins("1001") {}
};

TEST_F(Piggy, TheBalanceShownIsTheGateways) {
  Play(40, {"nothing", "coins 2", "coins 5", "coins 8", "win 1", "win 3", "win 12", "win 40", "jackpot 0", "jackpot 1",
            "map", "wheel 4", "wheel 1", "free game", "stage 3", "stage 7", "stage 12 5"});
}

TEST_F(Piggy, BetsOpenTheMeterAndTheJackpotsUntilHeLeaves) {
  const Ref<ISlotGameModel> slot = Model<ISlotGameModel>();
  slot->BonusLevel({1, 2, 3, 4, 5});
  slot->BonusLevel({6, 7});  // too few to say anything
  EXPECT_EQ(slot->UnLockJPList, (std::vector<std::int64_t>{1, 2, 4, 5}));
  EXPECT_EQ(slot->UnLockBgCoin, 3);
  System<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1001");
  EXPECT_FALSE(Model<Theme10001::IThemeModel>());
  EXPECT_FALSE(System<Theme10001::IThemeSystem>());
}

static bool IsHeard(std::string_view sound) {
  for (const Scene* const scene : Scene::All())
    for (const Node* const root : scene->Roots())
      for (const AudioSource* const source : root->GetAllBelow<AudioSource>())
        for (const AudioSource::Voice& voice : source->Voices())
          if (voice.clip && voice.clip->name == sound) return true;
  return false;
}

TEST_F(Piggy, ReelsPromiseCoinsOrWithTheKeyAJackpot) {
  const struct {
    const char* name;
    bool hasKey;
    std::vector<bool> slow;  // reels that coins make exciting
    int stopAfter;           // the landing at which the player presses stop
    const char* lights;      // after each landing: of coins, of a jackpot
    bool consoles;           // "keep going"
  } kCases[] = {{"nothing", false, {0, 0, 0, 0, 0}, -1, "-----", false},
                {"coins", false, {0, 0, 0, 1, 1}, -1, "--cc-", true},
                {"coins late", false, {0, 0, 0, 0, 1}, -1, "---c-", true},
                {"the key", true, {0, 0, 0, 1, 1}, -1, "---j-", false},
                {"coins, cut short", false, {0, 0, 0, 1, 1}, 2, "--c--", false}};
  int landed = 0;
  const auto land = [&](const auto&) { ++landed; };
  const auto normal = GameApp::Interface().RegisterEvent<ReelFallBottomEvent>(*SlotGame::instance, land);
  const auto fast = GameApp::Interface().RegisterEvent<ReelFastFallBottomEvent>(*SlotGame::instance, land);
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.name);
    Wish("nothing\n");
    game.Tap("ButtonSpin");
    game.Until([] { return bool(Model<ISlotGameModel>()->SpinResult); });
    const Ref<Theme10001::IThemeModel> model = Model<Theme10001::IThemeModel>();
    model->HasJpKey = c.hasKey;
    model->CoinAnticipationList = c.slow;
    landed = 0;
    std::string lights;
    bool consoled = false;
    const auto watch = [&] {
      while (int(lights.size()) < landed) {
        lights += game.Sees("pbTingPai") ? 'c' : game.Sees("jpTingPaiAnim") ? 'j' : '-';
        if (landed == c.stopAfter + 1) game.Tap("ButtonStop");
      }
      consoled |= IsHeard("th10001_Keep going");
      return IsIdle();
    };
    game.Until(watch);
    EXPECT_EQ(lights, c.lights);
    EXPECT_EQ(consoled, c.consoles);
    game.Until([] { return !IsHeard("th10001_Keep going"); });
  }
}
