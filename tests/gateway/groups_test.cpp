#include "gateway/features/groups.h"

#include "features_fixture.h"

namespace {

TEST_F(FeaturesTest, HalfOfThePlayersAreInEachGroupAndStayThere) {
  constexpr std::int64_t kPlayers = 200;
  Groups::areDrawn = true;
  const auto groupsFrom = [this](std::uint64_t seed) {
    FeatureHost other{gateway, *players, events, *tables, goods, store, seed};
    const Groups groups(other, "some group");
    std::vector<int> all;
    for (std::int64_t player = 1; player <= kPlayers; ++player) all.push_back(groups.Of(players->Known(player)));
    return all;
  };
  const std::vector<int> all = groupsFrom(1);
  EXPECT_NEAR(double(std::ranges::count(all, 1)), kPlayers / 2, kPlayers / 8);
  EXPECT_EQ(groupsFrom(2), all) << "the groups are the same after a restart";
}

}  // namespace
