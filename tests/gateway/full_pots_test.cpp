#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"

#include <gtest/gtest.h>

struct FullPots {
  const char *machine, *wish;
};
class EachFull : public testing::TestWithParam<FullPots> {};

// What looks full for eighty spins has promised a player something that never comes.
TEST_P(EachFull, OpensWithinSomeTenSpins) {
  constexpr std::int64_t kBet = 60000;
  constexpr int kPlayers = 40, kSoon = 12;
  const auto machine = SlotMachine::Load("gateway/machines/theme" + std::string(GetParam().machine) + "/rules.json");
  int waiting = 0;
  for (int player = 0; player < kPlayers; ++player) {
    Chance chance{std::uint64_t(player)};
    Round round{.machine = machine.get()};
    round.Begin(chance);
    round.Spin(kBet, Wish(GetParam().wish), 1, chance);
    int spins = 0;
    for (; spins < kSoon && round.Pending() == Slot2::FEATURE_MAIN_GAME; ++spins) round.Spin(kBet, {}, 1, chance);
    waiting += round.Pending() == Slot2::FEATURE_MAIN_GAME;
  }
  EXPECT_LE(waiting, kPlayers / 10);
}

INSTANTIATE_TEST_SUITE_P(, EachFull,
                         testing::Values(FullPots{"10008", "chest 2"}, FullPots{"10045", "levels 3 3 3"},
                                         FullPots{"10054", "pots 2 2 2"}, FullPots{"10065", "pots 2 2 2"},
                                         FullPots{"10068", "pots 2 2 2"}),
                         [](const auto& test) { return std::string(test.param.machine); });
