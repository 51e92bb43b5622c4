#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1005.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10005/witch.h"

using namespace Slot2;

// Orbs are symbols that fill a meter. They must also fill the meter when they start a feature.
TEST(WitchMachine_10005, OrbsThatBringALinkFillTheMeter) {
  constexpr int kLinkCount = 10, kNeededOrbs = 3;
  AtMachine at("10005");
  const auto map = [&] { return OwnMessage<TWitchMapInfo>(at.session.last->mapInfo); };
  for (int links = 0; links < kLinkCount; at.EndTurn()) {
    const int before = map().mapCredits, most = map().mapNeedCredits - 1;
    at.Spin(at.machine->bets.back());
    int orbs = 0;
    for (const auto& reel : at.session.last->themeInfo->wheel->reels)
      orbs += int(std::ranges::count_if(reel->symbols, Witch::IsOrb));
    if (orbs < kNeededOrbs) continue;
    EXPECT_EQ(map().mapCredits, std::min(before + orbs, most));
    ++links;
  }
}
