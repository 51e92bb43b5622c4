// The free games of each book, from a login on: whoever has a full book begins with them.

#include "api/game_app.h"
#include "api/hunts.h"
#include "api/slot.h"
#include "api/user.h"
#include "engine/folders.h"
#include "engine/random.h"
#include "engine/time.h"
#include "game/plain_sight.h"
#include "game/told_sums.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"

namespace {

struct HuntGames : WholeGame, testing::WithParamInterface<int> {
  const std::string folder = Folders::Persistent();
  std::shared_ptr<BaseUDSocket> link;  // to the gateway; it can be cut
  std::int64_t shown = 0;              // the most that the bar has shown

  HuntGames() {
    linkHost.makeSocket = [this, make = linkHost.makeSocket] { return link = make(); };
    Player::newcomer.level = 10;
    ReplaceFile(folder + "/next_events.txt", "signed 2 1 0\nhunt games " + std::to_string(GetParam()) + " 5\n");
    ReplaceFile(folder + "/next_spins.txt",
                GetParam() == 0 ? "wilds 6\nwin 10\n" : "wilds 6\ncoins 2\nfree game\nwin 20\n");
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("UIFreeStartPop_10070", 60);
  }
  // Until he is in the lobby, where he has been sent. `each` frame something may happen to him.
  template <class Each>
  void PlayToTheEnd(Each each) {
    const std::int64_t before = AtGateway();
    game.Until(
        [&] {
          each();
          shown = std::max(shown, GameApp::Interface().GetModel<ISlotGameModel>()->GetTotalWin());
          if (game.frames % 30 == 0 && game.Sees("ButtonCollect")) game.Tap("ButtonCollect");
          return game.Sees("GameEntry_1000") && !game.Sees("UILoadingTable");
        },
        900);
    game.Wait(2);
    EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->Gold(), AtGateway());
    EXPECT_EQ(AtGateway() - before, shown);
    EXPECT_GT(shown, 0);
    EXPECT_FALSE(GameApp::Interface().GetModel<IWorldHuntModel>()->HasAward());
    EXPECT_EQ(failures, std::vector<std::string>{});
  }
};
INSTANTIATE_TEST_SUITE_P(, HuntGames, testing::Range(0, 4));

TEST_P(HuntGames, PayWhatTheyShow) {
  ToldSums sums("_10070");
  PlainSight sight("_10070");
  float tallest = 0;  // who steps out still leaves the reels in sight
  PlayToTheEnd([&] {
    if (game.Sees("InfoTotalWin")) sums.Look(), sight.Look();
    if (game.Sees("UITheme_10070/Actor"))
      tallest = std::max(tallest, game.Find("UITheme_10070/Actor").WorldRect().height);
  });
  EXPECT_GT(tallest, 200);
  EXPECT_LT(tallest, 360);
}

TEST_P(HuntGames, TheNextMachineSpinsAtOnce) {
  PlayToTheEnd([] {});
  const auto spins = [this] {
    Database base(folder + "/players.db");
    return std::get<std::int64_t>(base.Run("SELECT totalSpin FROM players").front().front());
  };
  game.Tap("GameEntry_1038/BtnEntry");
  game.Until("ButtonSpin", 60);
  game.Gone("UILoadingTable");
  game.Wait(1);
  const std::int64_t before = spins();
  game.Tap("ButtonSpin");
  game.Wait(1);
  EXPECT_EQ(spins(), before + 1);
}

TEST_P(HuntGames, ALostConnectionLosesNothing) {
  double next = Time::Now() + 2;
  PlayToTheEnd([&] {
    if (Time::Now() < next) return;
    next = Time::Now() + 5 + Random::Int(0, 100) / 10.0;
    link->Close();
  });
}

}  // namespace
