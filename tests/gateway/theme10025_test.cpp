#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

// Above the reels he sees which jackpots his bet opens.
TEST(LanternMachine, ItsWheelAndCoinsBringOnlyJackpotsThatTheBetOpens) {
  constexpr std::int64_t kLowest = 10000;
  constexpr int kSpins = 6000, kMini = 21, kGrand = 24;
  AtMachine at("10025");
  int wheels = 0;
  for (int i = 0; i < kSpins; ++i) {
    const auto& spin = at.Spin(kLowest);
    const auto own = Own<Slot2::TChineseThemeInfo>(spin.themeInfo);
    wheels += own.trWheelBonus;
    if (own.trWheelBonus && own.wheelBonusResult <= kGrand) EXPECT_EQ(own.wheelBonusResult, kMini);
    for (const auto& reel : spin.themeInfo->wheel->reels)
      for (const std::int32_t symbol : reel->symbols) EXPECT_FALSE(symbol > kMini && symbol <= kGrand);
    at.EndTurn();
  }
  EXPECT_GT(wheels, 30);
}
