#include "protocol/Theme1004.msg.h"
#include "rules/tigers.h"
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
