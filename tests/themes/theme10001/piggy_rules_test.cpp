// What the piggy machine reads from the server's replies.

#include "piggy_fixture.h"
#include "protocol/ThemeCommon/main_game.msg.h"

namespace {

std::string Marks(const std::vector<int>& marks) {
  std::string text;
  for (const int mark : marks) text += mark < 0 ? '-' : mark == kCoins ? 'c' : 'j';
  return text;
}

}  // namespace

TEST(PiggyPromises_10001, MakeTheLaterReelsSlow) {
  const struct {
    const char* what;
    std::vector<std::vector<int>> reels;
    const char *light, *sound;
    std::vector<float> delay;
  } kCases[] = {
      {"a coin on each",
       {{2001, 3, 4}, {5, 2002, 6}, {2003, 1, 7}, {2004, 2, 2}, {2005, 2006, 1}},
       "---cc",
       "cccc-",
       {0, 0, 0, 1, 2}},
      {"two late ones are not worth a sound",
       {{1, 2, 3}, {1, 2, 3}, {1, 2, 3}, {2001, 2002, 3}, {1, 2, 3}},
       "-----",
       "-----",
       {0, 0, 0, 0, 0}},
      {"three on the first two",
       {{2001, 2002, 3}, {2003, 2, 3}, {1, 2, 3}, {1, 2, 3}, {2001, 2, 3}},
       "--ccc",
       "cc---",
       {0, 0, 1, 2, 3}},
      {"a key: only the last reel counts",
       {{10, 2002, 2001}, {1, 2012, 2001}, {1, 1, 1}, {1, 1, 1}, {1, 13, 1}},
       "----j",
       "cc--j",
       {0, 0, 0, 0, 1}},
      {"two keys", {{10, 1, 10}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}}, "----j", "-----", {0, 0, 0, 0, 2}},
      {"a coin beside the jackpot",
       {{10, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}, {2001, 13, 1}},
       "----j",
       "----j",
       {0, 0, 0, 0, 1}},
      {"coins in plenty",
       {{2001, 2001, 2001}, {2001, 1, 1}, {2001, 1, 1}, {2001, 1, 1}, {2001, 1, 1}},
       "-cccc",
       "ccccc",
       {0, 1, 2, 3, 4}},
      {"piggies make reels late, and light none up",
       {{2021, 2001, 1}, {2022, 1, 1}, {1, 1, 1}, {1, 1, 1}, {1, 1, 1}},
       "-----",
       "c----",
       {0, 0, 1, 2, 3}},
      {"a key elsewhere is none",
       {{1, 1, 1}, {10, 1, 1}, {1, 1, 1}, {1, 1, 1}, {11, 1, 1}},
       "-----",
       "-----",
       {0, 0, 0, 0, 0}},
  };
  for (const auto& c : kCases) {
    const AnticipationPlan marks = MarksOf(c.reels, 1);
    EXPECT_EQ(Marks(marks.light), c.light) << c.what;
    EXPECT_EQ(Marks(marks.sound), c.sound) << c.what;
    EXPECT_EQ(marks.delay, c.delay) << c.what;
  }
  const std::vector<std::vector<int>> piggies(5, {2021, 2022, 1});
  EXPECT_EQ(MarksOf(piggies, 1, true).delay, std::vector<float>(5)) << "there are many in free games";
}

TEST(PiggyBuildings_10001, BoostersOpenRowsOfTheNearestBuildingsBoard) {
  using enum SpinBoardType;
  const struct {
    int stage;
    bool isOneRow, isTwoRow;
    SpinBoardType board;
  } kCases[] = {{3, true, true, FreeSpin_map_35},      {5, false, false, FreeSpin_map_35},
                {7, false, true, FreeSpin_map_45_35},  {7, true, true, FreeSpin_map_45_45},
                {10, true, false, FreeSpin_map_65_45}, {15, false, true, FreeSpin_map_65_55},
                {18, true, true, FreeSpin_map_65_65},  {0, false, false, FreeSpin_map_35}};
  for (const auto& c : kCases) EXPECT_EQ(BoardOfBuilding(c.stage, c.isOneRow, c.isTwoRow), c.board) << c.stage;
}

struct PiggyAnswers_10001 : PanelFixture, PiggyAnswer {};

TEST_F(PiggyAnswers_10001, TheLastStepCountsOnlyDuringItsFreeGame) {
  const struct {
    int stage;
    bool hasFreeGame, ofTheMap;
    int counts;
  } kCases[] = {{7, false, false, 7}, {18, false, true, 0}, {18, true, false, 0}, {18, true, true, 18}};
  for (const auto& c : kCases) {
    Say(Slot2::TPiggyMapInfo{.stage = c.stage});
    Say(Slot2::TPiggyFreeGame{.mapFg = c.ofTheMap});
    slot->HasFreeGame = c.hasFreeGame;
    EXPECT_EQ(Stage(), c.counts);
  }
  slot->MapInfo = Slot2::TMapInfo{.msgBytes = "\x28"};  // a damaged message
  EXPECT_EQ(Stage(), 0);
}

TEST(PiggyCoins_10001, AreWorthTenthsOfTheBet) {
  const struct {
    std::int64_t bet;
    int symbol;
    std::int64_t worth;
  } kCases[] = {{50000, 2001, 10000}, {50000, 2012, 2'500'000}, {50000, 2013, 5000}, {15, 2002, 5}};
  for (const auto& c : kCases) EXPECT_EQ(PiggyCoins::WorthOf(c.symbol, c.bet), c.worth) << c.symbol << " at " << c.bet;
}
