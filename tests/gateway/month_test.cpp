// Plays a month with daily visits, and the first evening of new players. The coins must not run out for long.

#include "../base/files/temp_folder.h"
#include "rules/stamps.h"
#include "tools/regular_player.h"

#include <gtest/gtest.h>

namespace {

struct Month : testing::TestWithParam<RegularStart> {};
INSTANTIATE_TEST_SUITE_P(, Month,
                         testing::Values(RegularStart{5, 5'100'000, 30'000}, RegularStart{12, 9'000'000, 30'000},
                                         RegularStart{30, 45'000'000, 30'000}, RegularStart{80, 90'000'000, 300'000}),
                         [](const auto& start) { return "OfLevel" + std::to_string(start.param.level); });

TEST_P(Month, LeavesCoinsForSomeSpinsButNotForThousands) {
  constexpr int kDays = 30;
  constexpr std::int64_t kMinSpins = 40,
                         // the limit is high because one player in twelve can pay for 1,000 spins on some day
      kMaxSpins = 1500;
  TempFolder folder;
  RegularPlayer player(folder / "", GetParam(), 1);
  for (int day = 1; day <= kDays; ++day) {
    player.PlayDay();
    const std::int64_t spins = player.PlayerData().coins / player.Bet();
    EXPECT_GE(spins, kMinSpins) << "day " << day;
    // jackpots are subtracted below, since a single one may pay for more spins than the limit
    const auto jackpots = player.Earned().find("jackpots");
    const std::int64_t won = jackpots == player.Earned().end() ? 0 : jackpots->second;
    EXPECT_LE(spins - won / player.Bet(), kMaxSpins) << "day " << day;
  }
  EXPECT_GE(player.Bet(), 2 * GetParam().bet) << "the bet has grown";
  EXPECT_GT(player.PlayerData().level, GetParam().level + 10);
}

// Goods that are promised to players, but come only by chance or at a season's end. Within some months, each kind must
// come.
TEST(Months, BringLooksCouponsAndStampsOfChoice) {
  // kDays: until a season of stamps has ended. kFewMissing: number of stamps that the player may still lack by then.
  constexpr int kDays = 105, kFewMissing = 3;
  const struct {
    const char* what;
    std::int32_t first, last;
  } kinds[] = {{"a mystic stamp", 8, 8},
               {"a coupon for the store", 6, 6},
               {"a coupon for the pigs", 7, 7},
               {"a portrait of the mission pass", 41'001, 41'016},
               {"the portrait of the fest", 41'017, 41'017},
               {"the lobby of the fest", 43'001, 43'001},
               {"a frame of the quest's ranking", 40'009, 40'011}};
  TempFolder folder;
  RegularPlayer player(folder / "", RegularStart{30, 45'000'000, 30'000}, 1);
  for (int day = 0; day < kDays; ++day) player.PlayDay();
  for (const auto& [what, first, last] : kinds) {
    const auto given = player.Given().lower_bound(first);
    EXPECT_TRUE(given != player.Given().end() && *given <= last) << what;
  }
  EXPECT_GE(player.Stamps(), StampRules::kAlbum - kFewMissing) << "the album can be filled";
}

TEST(Evening, LeavesNewPlayersMoreThanTheyHadAndNobodyBroke) {
  constexpr int kEvenings = 15, kMachines = 8, kSpins = 90;
  constexpr std::int64_t kMinSpins = 40, kMaxSpins = 900;
  std::vector<std::int64_t> coins, spins;
  for (std::uint64_t seed = 1; seed <= kEvenings; ++seed) {
    TempFolder folder;
    RegularPlayer player(folder / "", std::nullopt, seed);
    for (int machine = 0; machine < kMachines; ++machine) player.TryMachine(kSpins);
    EXPECT_EQ(player.TimesBroke(), 0) << seed;
    EXPECT_GE(player.PlayerData().coins / player.PlayerData().usualBet, kMinSpins) << seed;
    coins.push_back(player.PlayerData().coins);
    spins.push_back(player.PlayerData().coins / player.PlayerData().usualBet);
  }
  std::ranges::sort(coins);
  std::ranges::sort(spins);
  EXPECT_LE(spins[kEvenings - 2], kMaxSpins) << "one of them may have won a large jackpot";
  EXPECT_GE(coins[kEvenings / 2], 3 * Player::newcomer.coins / 2);
}

}  // namespace
