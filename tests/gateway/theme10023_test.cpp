#include <gtest/gtest.h>

#include "at_machine.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10023/saucers.h"

// Each saucer counts the wilds of its colour. Once the saucer is full, further wilds have no effect.
TEST(SaucerMachine, FewWildsLandWithoutEffect) {
  constexpr std::int64_t kBet = 60000;
  constexpr int kSpins = 5000, kMaxPercent = 30;
  AtMachine at("10023");
  const auto counts = [&] {
    return Saucers::CountsAt(OwnMessage<Slot2::TAlienThemeInfo>(at.session.last->themeInfo), kBet);
  };
  int landed = 0, inVain = 0;
  for (int spin = 0; spin < kSpins; ++spin) {
    const auto before = counts();
    for (const auto& reel : at.Spin(kBet).themeInfo->wheel->reels)
      if (const auto wild = std::ranges::find_if(reel->symbols, Saucers::IsWild); wild != reel->symbols.end()) {
        const auto colour = std::size_t(Saucers::ColourOf(*wild));
        ++landed, inVain += counts()[colour] == before[colour];
      }
    at.EndTurn();
  }
  EXPECT_LE(100 * inVain, kMaxPercent * landed);
}
