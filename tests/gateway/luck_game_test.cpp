#include "gateway/machines/theme10021/luck_game.h"
#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/table_games.msg.h"

#include <gtest/gtest.h>

using namespace LuckMine;

// The game replays the spins that the server has sent. They must lead to the wins that the server pays.
TEST(LuckGame_10021, PaysWhatItsCourseShows) {
  for (std::uint64_t seed = 0; seed < 200; ++seed) {
    SCOPED_TRACE(seed);
    Rng rng(seed);
    Slot2::TCbResult result;
    for (int spot = 0; spot < kSpots; ++spot)
      result.users.push_back(Slot2::TCbUser{.userID = spot % 7, .credit = 100 * (spot + 1)});
    LuckGame().Play(result, rng);
    const auto play = msg::Parse<Slot2::TPlaySocial2>(*result.cbPlays);
    std::map<std::int64_t, std::int64_t> shown, times;
    Mine mine;
    for (std::size_t next = 0; next < play->itemLists.size();) {
      ASSERT_FALSE(mine.IsOver());
      const bool isLucky = mine.spins == 0;
      bool goesOn = false;
      do {
        const std::vector<int>& cells = play->itemLists[next++]->symbolList;
        ASSERT_EQ(cells.size(), std::size_t(kCells));
        for (int cell = 0; cell < kCells; ++cell) {
          const int lands = cells[std::size_t(cell)];
          ASSERT_EQ(lands != kClosed, mine.IsInPlay(cell, isLucky)) << cell;
          if (!IsSpot(lands)) continue;
          goesOn |= isLucky && lands == play->luckyPlayer;
          const auto& user = result.users[std::size_t(lands) - 1];
          const auto& paid = isLucky ? result.users[std::size_t(*play->luckyPlayer) - 1] : user;
          const int pays = kPlan[std::size_t(FloorOf(cell))].times;
          shown[paid->userID] += user->credit * pays, times[paid->userID] += pays;
        }
        if (!isLucky) --mine.spins;
        mine.Land(cells);
        goesOn &= mine.HasRoom();
      } while (std::exchange(goesOn, false));
      mine.hadLuck |= isLucky;
      mine.ClimbTo(mine.Reached());
    }
    EXPECT_TRUE(mine.IsOver());
    for (const auto& user : result.users)
      shown[user->userID] += user->credit * mine.ShareOfGold(), times[user->userID] += mine.ShareOfGold();
    for (const auto& user : result.usersWin) {
      EXPECT_EQ(*user->win, shown[*user->userID]);
      EXPECT_EQ(*user->mult, times[*user->userID]);
    }
  }
}
