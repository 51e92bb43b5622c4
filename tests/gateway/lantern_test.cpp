#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

// Above the reels he sees which jackpots his bet opens.
TEST(LanternMachine, ItsWheelAndCoinsBringOnlyJackpotsThatTheBetOpens) {
  constexpr std::int64_t kLowest = 10000;
  constexpr int kSpins = 6000, kMini = 21, kGrand = 24;
  const auto machine = SlotMachine::Load("gateway/machines/theme10025/rules.json");
  Chance chance(1);
  Round round{.machine = machine.get()};
  round.Begin(chance);
  int wheels = 0;
  for (int spin = 1; spin <= kSpins; ++spin) {
    round.Spin(kLowest, {}, spin, chance);
    const auto own = msg::Parse<Slot2::TChineseThemeInfo>(*round.last->themeInfo->msgBytes);
    wheels += own->trWheelBonus;
    if (own->trWheelBonus && own->wheelBonusResult <= kGrand) EXPECT_EQ(own->wheelBonusResult, kMini);
    for (const auto& reel : round.last->themeInfo->wheel->reels)
      for (const std::int32_t symbol : reel->symbols) EXPECT_FALSE(symbol > kMini && symbol <= kGrand);
    while (round.Pending() != Slot2::FEATURE_MAIN_GAME) {
      while (round.HasFreeSpin()) round.FreeSpin({}, spin, chance);
      round.Collect();
    }
  }
  EXPECT_GT(wheels, 30);
}
