#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1004.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "rules/theme10004/tigers.h"
#include "tables_fixture.h"

struct CastleMachine_10004 : TablesTest {};

// A princess pays all coins on the board. No other symbol may cover these coins.
TEST_F(CastleMachine_10004, NeitherALampNorACoinHidesThePrincessesCoins) {
  constexpr std::int32_t kScene = 1004;
  constexpr int kTurnCount = 150;
  ServerPlayer().coins = 10'000'000'000;
  SitDown(kScene);
  int lamps = 0;
  for (int i = 0; i < kTurnCount; ++i) {
    Want("princess 4");
    const Rsp_Spin& spin = Spin(30000);
    const auto own = msg::Parse<TRirezidoThemeInfo>(*spin.themeInfo->msgBytes);
    ASSERT_EQ(own->bonusExtras.size(), 4);
    const auto& reels = spin.themeInfo->wheel->reels;
    for (const auto& reel : reels) lamps += int(std::ranges::count(reel->symbols, Tigers::kScatter));
    for (const auto& extra : own->bonusExtras) {
      const std::int32_t below = reels.at(std::size_t(*extra->pos->x))->symbols.at(std::size_t(*extra->pos->y));
      EXPECT_TRUE(below != Tigers::kScatter && !Tigers::IsCoin(below)) << below;
    }
  }
  EXPECT_GT(lamps, 20);
}

// The wheel has announced free games with a princess. She must appear at least once before they end.
TEST_F(CastleMachine_10004, ThePrincessComesInEachOfHerGames) {
  constexpr std::int32_t kScene = 1004;
  constexpr int kGameCount = 30;
  ServerPlayer().coins = 10'000'000'000;
  SitDown(kScene);
  for (int game = 0; game < kGameCount; ++game) {
    Want("wheel 4");
    Spin(30000);
    Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 1});
    int visits = 0;
    do {
      const Rsp_Spin& spin = Spin(30000);
      visits += Tigers::HasPrincess(spin.freeGame->wheel->reels.front()->symbols);
    } while (machine->spin->freeGame->freeSpins > 0);
    EXPECT_GE(visits, 1) << game;
    EXPECT_GT(machine->spin->freeGame->fgWin, 0) << game;
    Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0});
  }
}

// A purse collects coins. If the wheel stops at the purse, the player wins these coins.
TEST_F(CastleMachine_10004, TheWheelPaysWhatIsInThePurse) {
  constexpr std::int32_t kScene = 1004, kNeededCoins = 4;
  constexpr std::int64_t kBet = 30000;
  ServerPlayer().coins = 10'000'000'000;
  SitDown(kScene);
  const auto coins = [&] {
    const auto own = msg::Parse<TRirezidoThemeInfo>(*machine->spin->themeInfo->msgBytes);
    return *(*std::ranges::find(own->purseStatus, kBet, [](const auto& row) { return *row->bet; }))->purseStatus;
  };
  for (int i = 0; i < 20'000 && (i == 0 || coins() < kNeededCoins); ++i) {
    Want("nothing");
    Spin(kBet);
  }
  ASSERT_GE(coins(), kNeededCoins);
  Want("wheel 3");
  EXPECT_GE(Spin(kBet).bonusGame->bonusWin, kBet * (4 + 2 * kNeededCoins));
  EXPECT_EQ(coins(), 0);
}

// The seventh step of this machine's map is a castle, which wins free games. Their wilds are sticky.
TEST_F(CastleMachine_10004, WildsOfTheSeventhCastleStay) {
  constexpr std::int32_t kScene = 1004;
  ServerPlayer().coins = 10'000'000'000;
  SitDown(kScene);
  std::set<std::pair<int, int>> stay;
  std::size_t all = 0;
  for (int game = 0; game < 5; ++game, stay.clear()) {
    Want("stage 7");
    Spin(30000);
    do {
      const Rsp_Spin& spin = Spin(30000);
      for (const auto& [x, y] : stay)
        EXPECT_EQ(spin.freeGame->wheel->reels.at(std::size_t(x))->symbols.at(std::size_t(y)), Tigers::kWild);
      const auto own = msg::Parse<TRirezidoFreeGame>(*spin.freeGame->msgBytes);
      for (const auto& at : own->wildPos) stay.emplace(at->x, at->y);
    } while (machine->spin->freeGame->freeSpins > 0);
    all += stay.size();
    Ask(CMD_COLLECT_COIN, Req_CollectCoin{.collectType = 0});
  }
  EXPECT_GT(all, 10U);
}
