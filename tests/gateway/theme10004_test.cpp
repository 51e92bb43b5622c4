#include "gateway/play/slot_machine.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1004.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "rules/theme10004/tigers.h"
#include "tables_fixture.h"

// The princess gives coins away, and they are paid: he must be able to read them.
TEST_F(TablesTest, NeitherALampNorACoinHidesThePrincessesCoins) {
  constexpr std::int32_t kScene = 1004;
  constexpr int kTurns = 150;
  Books().coins = 10'000'000'000;
  SitDown(kScene);
  int lamps = 0;
  for (int i = 0; i < kTurns; ++i) {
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

// The wheel and a lid over the reels promise her.
TEST_F(TablesTest, ThePrincessComesInEachOfHerGames) {
  constexpr std::int32_t kScene = 1004;
  constexpr int kGames = 30;
  Books().coins = 10'000'000'000;
  SitDown(kScene);
  for (int game = 0; game < kGames; ++game) {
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
