#include <gtest/gtest.h>

#include "api/json.h"
#include "engine/resources.h"
#include "features/marbles/exchange_data.h"
#include "features/marbles/marble_holes.h"
#include "features/marbles/marble_track.h"
#include "features/marbles/marble_wheel.h"

namespace {

TEST(MarbleWheel, TheLightGlidesTheShortWayToWhatWasDrawn) {
  constexpr float kSteps = 45;
  for (int target = 0; target < MarbleWheel::kItems; ++target) {
    const float glides = target == 0 ? 0.9F : 0.8F;
    EXPECT_EQ(MarbleWheel::LightAt(glides, target, kSteps), 0);
    std::set<int> lit;
    for (float part = glides; part < 1; part += 0.001F) lit.insert(MarbleWheel::LightAt(part, target, kSteps));
    const std::set<int> ways[] = {{0}, {0, 1}, {0, 1, 2}, {0, 3}};
    EXPECT_EQ(lit, ways[target]);
    EXPECT_EQ(MarbleWheel::LightAt(0.999F, target, kSteps), target);
  }
}

TEST(MarbleTrack, EachLevelFillsAFifthOfTheBar) {
  const std::vector<int> levels{100, 200, 400, 600, 1000};
  const struct {
    int marbles;
    float fill;
  } rows[] = {{0, 0}, {50, 0.1F}, {100, 0.2F}, {300, 0.5F}, {1000, 1}, {5000, 1}};
  for (const auto& row : rows) EXPECT_NEAR(MarbleTrack::FillOf(row.marbles, levels), row.fill, 1e-5) << row.marbles;
}

TEST(MarbleExchange, TakesWhatIsLeftAndCanBePaid) {
  const struct {
    int limit, price, gold, most;
  } rows[] = {{-1, 10, 5000, 99}, {-1, 10, 35, 3}, {2, 10, 100, 2}, {5, 10, 9, 0}, {5, 0, 9, 0}};
  for (const auto& row : rows) {
    UIHalloweenExchangePopData offer;
    offer.limitNum = row.limit, offer.price = row.price;
    EXPECT_EQ(offer.MaxCount(row.gold), row.most);
  }
}

TEST(MarbleHoles, OneStaysClosed) {
  for (const auto [count, open] : {std::pair(0, 0), {3, 3}, {9, 7}, {-1, 0}}) {
    const std::vector<int> holes = MarbleHoles::GenerateUniqueRandomNumbers(count);
    EXPECT_EQ(std::set(holes.begin(), holes.end()).size(), std::size_t(open));
    const int other = MarbleHoles::GetRandomNumberExcluding(holes);
    EXPECT_TRUE(other >= 0 && other < MarbleHoles::kHoles && std::ranges::count(holes, other) == 0);
  }
  EXPECT_EQ(MarbleHoles::GetRandomNumberExcluding({0, 1, 2, 3, 4, 5, 6, 7}), MarbleHoles::kNone);
}

// There is a recorded path of the ball for each result that the server can send.
TEST(MarblePaths, LeadToEachHoleWithEachNumberOfFullDoublingPoints) {
  using enum HalloweenBallEffectType;
  const auto text = Resources::Load<TextAsset>("HalloweenBallPath_compress");
  ASSERT_TRUE(text);
  std::map<std::pair<int, int>, int> known;
  for (const auto& path : FromJson<HalloweenBallGame>(IJson::DecompressData(text->text)).paths) {
    const auto points = FromJson<std::vector<std::vector<int>>>(path.pointsArr);
    ASSERT_GT(points.size(), 100);
    const auto hits = [&](HalloweenBallEffectType type) {
      return std::ranges::count(points, int(type), [](const auto& point) { return point[0]; });
    };
    EXPECT_EQ(points.front(), (std::vector{0, 0, 0}));
    EXPECT_EQ(points.back()[0], int(Bot1) + path.bottomIndex);
    EXPECT_EQ(hits(LeftDouble) / 2 + hits(RightDouble) / 2, path.addHole);
    ++known[{path.bottomIndex, path.addHole}];
  }
  for (int hole = 0; hole < MarbleHoles::kHoles; ++hole)
    for (int added = 0; added <= 2; ++added) EXPECT_GT((known[{hole, added}]), 1) << hole << " " << added;
}

}  // namespace
