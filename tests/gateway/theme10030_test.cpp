#include <gtest/gtest.h>

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1030.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"

// Also when other answers were drawn before the one that stays.
TEST(ClassicMachine, EachFreeGameLightsALampAndTheNinthIsSuper) {
  constexpr int kLamps = 9, kGames = 20;
  const auto machine = SlotMachine::Load("gateway/machines/theme10030/rules.json");
  Chance chance(1);
  Round round{.machine = machine.get()};
  round.Begin(chance);
  int games = 0;
  while (games < kGames)
    round.PlayTurn(machine->defaultBet, {}, 1, chance, [&] {
      if (round.last->curFeature != Slot2::FEATURE_MAIN_GAME || !round.IsAmidFreeGame()) return;
      const auto own = Own<Slot2::DodedFreeGame>(round.last->freeGame);
      EXPECT_EQ(own.trFgTimes, games++ % kLamps + 1);
      EXPECT_EQ(own.isSFG, own.trFgTimes == kLamps);
    });
}
