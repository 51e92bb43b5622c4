#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

// Each jackpot needs a certain bet, which the player sees above the reels.
TEST(LanternMachine_10025, ItsWheelAndCoinsBringOnlyJackpotsThatTheBetOpens) {
  constexpr std::int64_t kLowestBet = 10000;
  // the jackpots MINOR and MAJOR, which need a higher bet
  constexpr int kSpins = 6000, kMinor = 22, kMajor = 23;
  AtMachine at("10025");
  int wheels = 0;
  for (int i = 0; i < kSpins; ++i) {
    const auto& spin = at.Spin(kLowestBet);
    const auto own = OwnMessage<Slot2::TChineseThemeInfo>(spin.themeInfo);
    wheels += own.trWheelBonus;
    EXPECT_FALSE(own.wheelBonusResult == kMinor || own.wheelBonusResult == kMajor);
    for (const auto& reel : spin.themeInfo->wheel->reels)
      for (const std::int32_t symbol : reel->symbols) EXPECT_FALSE(symbol == kMinor || symbol == kMajor);
    at.EndTurn();
  }
  EXPECT_GT(wheels, 30);
}
