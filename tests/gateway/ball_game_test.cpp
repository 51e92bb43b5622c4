#include "gateway/machines/theme10024/ball_game.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/folders.h"
#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/table_games.msg.h"

using namespace BallDrop;

// The game replays recorded paths of balls. From each start, there must be a path that shows exactly what the server
// pays.
TEST(BallGame_10024, EachBallHasAPathToWhatItPays) {
  std::set<std::pair<int, int>> ways[kBallsPerRound];
  for (int start = 0; start < kBallsPerRound; ++start) {
    const auto all = nlohmann::json::parse(*ReadFile(Folders::Content() + "/resources/themes/theme10024/SocialPath_" +
                                                     std::to_string(start) + "_compress.json"));
    for (const auto& way : all.at("ThemeSocialCfg")) {
      int hits[2] = {};
      const auto points = nlohmann::json::parse(way.at("pointsArr").get<std::string>());
      for (const auto& point : points)
        if (const int what = point.at(0); what == LeftMirror || what == RightMirror) ++hits[what - LeftMirror];
      const int slot = points.back().at(0).get<int>() - FirstSlot;
      ASSERT_TRUE(slot >= 0 && slot < int(kSlots.size()));
      EXPECT_EQ(way.at("botMult"), kSlots[std::size_t(slot)]);
      EXPECT_EQ(way.at("multID"), TimesOf(hits[0], hits[1]));
      ways[start].emplace(way.at("botMult").get<int>(), way.at("multID").get<int>());
    }
  }
  for (std::uint64_t seed = 0; seed < 50; ++seed) {
    Rng rng(seed);
    Slot2::TCbResult result;
    for (int place = 0; place < kBalls; ++place)
      result.users.push_back(Slot2::TCbUser{.userID = place % 7, .credit = 100 * (place + 1)});
    BallGame().Play(result, rng);
    const auto play = msg::Parse<Slot2::TPlaySocial4>(*result.cbPlays);
    ASSERT_EQ(play->play.size(), std::size_t(kBalls));
    std::map<std::int64_t, std::int64_t> shown;
    for (int ball = 0; ball < kBalls; ++ball) {
      const auto& falls = *play->play[std::size_t(ball)];
      const int prize = kSlots.at(std::size_t(*falls.result)), times = TimesOf(falls.multiL, falls.multiR);
      EXPECT_TRUE(ways[ball % kBallsPerRound].contains({prize, times})) << prize << " x " << times;
      const auto& user = result.users.at(std::size_t(*falls.player));
      EXPECT_EQ(*user->win, user->credit * prize * times);
      shown[user->userID] += user->win;
    }
    for (const auto& user : result.usersWin) EXPECT_EQ(*user->win, shown[*user->userID]);
  }
}
