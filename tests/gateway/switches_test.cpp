#include "gateway/switches.h"

#include "base/time_units.h"
#include "engine/folders.h"

#include <gtest/gtest.h>

#include <set>

namespace {

// A machine counts as new while it has a pass. The pass ends after some weeks, and later another one starts.
TEST(Switches, AMachineIsNewForFourWeeksAndThenAgain) {
  constexpr std::int64_t kFirst = 20'800, kDays = 100, kLasts = 28 * kDaySeconds;
  const nlohmann::ordered_json all = Switches(Folders::Content() + "/../gateway");
  std::set<std::int64_t> starts;
  for (std::int64_t day = kFirst; day < kFirst + kDays; ++day) {
    const std::int64_t noon = day * kDaySeconds + kDaySeconds / 2;
    nlohmann::ordered_json switches = all;
    ShowNewMachines(switches, noon * 1000);
    const std::int64_t start = switches.at("NewSlotsLock").at("NewSlotsTimes").at(0).at("StartTime");
    EXPECT_LE(start, noon) << "day " << day;
    EXPECT_GT(start + kLasts, noon) << "day " << day;
    starts.insert(start);
  }
  EXPECT_EQ(starts.size(), 4);
  EXPECT_EQ(*starts.rbegin() - *starts.begin(), 3 * kLasts);
}

// Both offers are due every day, but a login shows only one.
TEST(Switches, TwoOffersOfOnePlaceTakeTurns) {
  constexpr int kPacks = 12, kGoldenSlot = 23;
  std::set<int> first;
  for (const std::int64_t day : {20'800, 20'801}) {
    nlohmann::ordered_json all = Switches(Folders::Content() + "/../gateway");
    TakeTurns(all, day * kDayMillis);
    const std::vector<int> login = all.at("ScenePopSort").at("scenePopUILst").at(0);
    first.insert(*std::ranges::find_if(login, [](int key) { return key == kPacks || key == kGoldenSlot; }));
  }
  EXPECT_EQ(first.size(), 2);
}

// In the lobby, machines with a table-wide game have a sign on their button.
TEST(Switches, SomeMachinesBearASign) {
  const std::string tiles = Switches(Folders::Content() + "/../gateway").at("ThemeEntryInfo").dump();
  for (const auto& [tile, isThere] : {std::pair("\"1024_1\"", true), {"\"1024_0\"", false}, {"\"1000_0\"", true}})
    EXPECT_EQ(tiles.find(tile) != std::string::npos, isThere) << tile;
}

}  // namespace
