#include "at_machine.h"

#include <gtest/gtest.h>

#include "protocol/Theme1030.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"

// The gateway may draw several results for a spin, but sends only one. The others must not light a lamp.
TEST(ClassicMachine_10030, EachFreeGameLightsALampAndTheNinthIsSuper) {
  constexpr int kLamps = 9, kGames = 20;
  AtMachine at("10030");
  int games = 0;
  while (games < kGames) {
    const auto& spin = at.Spin(at.machine->defaultBet);
    if (at.session.IsAmidFreeGame()) {
      const auto own = OwnMessage<Slot2::DodedFreeGame>(spin.freeGame);
      EXPECT_EQ(own.trFgTimes, games++ % kLamps + 1);
      EXPECT_EQ(own.isSFG, own.trFgTimes == kLamps);
    }
    at.EndTurn();
  }
}
