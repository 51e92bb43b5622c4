#include "gateway/machines/theme10019/wolf_game.h"
#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/table_games.msg.h"

#include <gtest/gtest.h>

using namespace KnockOut;

// The game replays the rounds that the server has sent. They must lead to the wins that the server pays.
TEST(WolfGame_10019, PaysWhatItsCourseShows) {
  for (std::uint64_t seed = 0; seed < 50; ++seed) {
    SCOPED_TRACE(seed);
    Rng rng(seed);
    Slot2::TCbResult result;
    for (int place = 0; place < kPlayers; ++place)
      result.users.push_back(Slot2::TCbUser{.userID = place % 7, .credit = 100 * (place + 1)});
    WolfGame().Play(result, rng);
    const auto play = msg::Parse<Slot2::TPlaySocial3>(*result.cbPlays);
    Square square;
    square.Blow(play->play.front(), 0);
    for (int round = 0; round <= kWinds; ++round) {
      for (const auto& lucky : play->luckyPlayer)
        if (lucky->round == round) square.Double(lucky->multiplierPlayer);
      if (round < kWinds) square.Blow(play->play.at(std::size_t(round + 1)), round);
    }
    ASSERT_FALSE(play->revivePlayer.empty());
    for (const int place : play->revivePlayer) square.Revive(place);
    const std::vector<int> left = square.Left();
    ASSERT_GE(left.size(), 2u);
    ASSERT_EQ(std::ranges::count(left, *play->finalPlayer), 1);
    for (const int place : left)
      if (place != play->finalPlayer) square.DrawOut(place);
    square.End(play->finalPlayer);
    for (const auto& user : result.usersWin) {
      std::int64_t shown = 0;
      for (int place = 0; place < kPlayers; ++place)
        if (place % 7 == user->userID) shown += 100 * (place + 1) * square.times[std::size_t(place)];
      EXPECT_EQ(*user->win, shown);
    }
  }
}
