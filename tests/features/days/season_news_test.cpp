#include <gmock/gmock.h>

#include "back_in_the_lobby.h"
#include "engine/folders.h"
#include "features/ranks/rank_model.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/ranks.msg.h"

namespace {

// He comes at the same hour each day. The pass ends after five of them, the league after seven, the album after eight.
struct SeasonNews : WholeGame {
  std::optional<int> today;

  SeasonNews() {
    Player::newcomer.level = 20;
    Player::newcomer.pbStatus |= 1 << 15;  // he knows the league
  }
  void ComeOn(int day, const std::string& events = "") {
    constexpr std::int64_t kDay = 86'400'000;
    const bool isFirst = !today;
    if (!isFirst) LogOut();
    // Most come with a new start, which has yet to hear of the league.
    RankModel::Instance().SetRankLst(PlatEvent::Rsp_GetRankList{.rankType = RankModel::kLeague, .deadLine = 0});
    game.Wait(2);
    Time::SetWallMillis(Time::WallMillis() + (day - today.value_or(0)) * kDay);
    today = day;
    LetHappen("signed 2 1 0\n" + events);
    game.Until(isFirst ? "BtnLogin" : "BtnLater");
    game.Tap(isFirst ? "BtnLogin" : "BtnLater");
    game.Until("GameEntry_1000", 60);
    game.Wait(2);
    EXPECT_FALSE(game.Sees("UISeasonNews")) << "he has come to play";
    ComeBackToTheLobby();
    game.Wait(2);
  }
  std::vector<std::string> News() {
    std::vector<std::string> news;
    for (const Node* const row : game.Find("UISeasonNews/Rows").Children()) {
      const auto text = [row](const char* part) { return row->Find(part)->Get<Text>()->GetText(); };
      const std::string picture = row->Find("Icon")->Get<Image>()->sprite->name;
      news.push_back(picture + " " + text("Name") + ": " + text("Reached") + ". " + text("When"));
    }
    return news;
  }
};

TEST_F(SeasonNews, TellAheadAndAfterwardsWhatHeHasReachedOnceEach) {
  ComeOn(0, "age 100\nmissions stars 30\nstamp book 3\nholiday 8\nholiday points 80\nmarbles 90 0\n");
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UISeasonNews"));
  ComeOn(4);
  ASSERT_TRUE(game.Sees("UISeasonNews"));
  EXPECT_THAT(News(), testing::ElementsAre("🎪 Marble fest: Level 2, 90 marbles to play. Ends in\n2 Days",
                                           "📋 Mission pass: Level 2 of 30. Ends in\n1 Day",
                                           "🏆 League: No. 20 in Bronze III. Ends in\n2 Days",
                                           "📖 Stamp album: 8 of 189 stamps. Ends in\n3 Days"));
  game.Gone("UISeasonNews", 10);  // by itself
  ComeOn(5);
  EXPECT_FALSE(game.Sees("UISeasonNews"));
  ComeOn(6);
  game.Until("UIMissionNotice");
  EXPECT_EQ(game.Text("UIMissionNotice/Reached"), "Last season: Level 2 of 30");
  ComeOn(7);
  EXPECT_THAT(News(), testing::ElementsAre("🎪 Marble fest: Level 2. It is over"));
  ComeOn(8);
  game.Until("UIStampTip");
  EXPECT_EQ(game.Text("UIStampTip/Reached"), "Last season: 8 of 189 stamps");
  ComeOn(9);
  EXPECT_FALSE(game.Sees("UIStampTip"));
  EXPECT_FALSE(game.Sees("UIMissionNotice"));
}

}  // namespace
