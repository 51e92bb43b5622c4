// A month of somebody who comes each day: his coins must neither lose their worth nor run out for long.

#include "../base/files/temp_folder.h"
#include "tools/regular_player.h"

#include <gtest/gtest.h>

namespace {

struct Month : testing::TestWithParam<RegularStart> {};
INSTANTIATE_TEST_SUITE_P(, Month,
                         testing::Values(RegularStart{5, 5'100'000, 30'000}, RegularStart{12, 9'000'000, 30'000},
                                         RegularStart{30, 45'000'000, 30'000}, RegularStart{80, 90'000'000, 300'000}),
                         [](const auto& start) { return "OfLevel" + std::to_string(start.param.level); });

TEST_P(Month, LeavesHimSomeSpinsAndNotThousands) {
  constexpr int kDays = 30;
  constexpr std::int64_t kFewest = 40, kMost = 2500;
  TempFolder folder;
  RegularPlayer player(folder / "", GetParam(), 1);
  for (int day = 1; day <= kDays; ++day) {
    player.PlayDay();
    const std::int64_t spins = player.His().coins / player.Bet();
    EXPECT_GE(spins, kFewest) << "day " << day;
    EXPECT_LE(spins, kMost) << "day " << day;
  }
  EXPECT_GE(player.Bet(), 2 * GetParam().bet) << "he has grown";
  EXPECT_GT(player.His().level, GetParam().level + 10);
}

}  // namespace
