// The league's pages: groups, divisions, and the end of a season.

#include "api/account.h"
#include "api/game_app.h"
#include "api/panels/features.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_events.h"
#include "features/ranks/rank_model.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/goods.msg.h"
#include "shown.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

using Strings = std::vector<std::string>;

namespace {

struct RankPages : GameFixture {
  RankPages() { game.balance.isExact = game.numbers.countsCoins = true; }
  void LogIn(const std::string& events, int level = 20) {
    Player::newcomer.level = level;
    Player::newcomer.clientSt |= 0xf << 16;  // marks the guides for gems as seen, so that they don't open
    Player::newcomer.pbStatus |= 1 << 15;    // marks the league's guide as seen
    GameFixture::LogIn(events);
    game.Until("GameEntry_1000");
    game.Wait(2);
  }
  void Tap(const std::string& name, double wait = 0.7) {
    game.Tap(name);
    game.Wait(wait);
  }
  std::string Text(const std::string& name) const { return game.Text(name); }
};

TEST_F(RankPages, APrizeOfManyGoodsIsShownWhole) {
  LogIn("league 7 4\n");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  game.Until("UIRank");
  const msg::Sub<PlatEvent::GoodsCfg> coins(PlatEvent::GoodsCfg{.type = 1, .num = 1'200'000});
  GameApp::Interface().SendEvent(RankGoodsPopEvent{.goods = {coins, coins, coins, coins, coins}});
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UIRank/pop"), "1.2B, 1.2B, 1.2B, 1.2B, 1.2B");
}

// "league 7 4" puts the player in seventh place of the fourth division.
TEST_F(RankPages, ShowTheGroupAndItsPrizes) {
  LogIn("league 7 4\n");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  game.Until("UIRank");
  game.Wait(1.5);
  const auto group = RankModel::Instance().GetRankLst(RankModel::kLeague);
  ASSERT_EQ(group.size(), 20U);
  constexpr const char* kPrizes[] = {"3B", "1.4B", "1.3B", "1.2B", "1.1B", "1B"};
  Strings expected, told;
  for (std::size_t i = 0; i < group.size(); ++i) {
    if (i == 5) expected.emplace_back("rise to II");
    if (i == 15) expected.emplace_back("fall to I");
    const std::string prize = i < 6 ? kPrizes[i] : i < 15 ? std::to_string(1'500 - 100 * i) + "M" : "";
    expected.push_back(
        FormatText("{0} {1} {2} {3}", i < 3 ? "" : std::to_string(i + 1), *group[i]->nickName,
                   Coins::TransGoldByType(std::to_string(10 * group[i]->score), EGoldShowType::NotScale, 4), prize));
  }
  const auto rows = Shown::Rows(game.Find("UIRank/Rows"));
  for (const Node* const row : rows) {
    if (row->name != "UIRankItem") {
      told.push_back((row->name == "UIRankRise" ? "rise to " : "fall to ") + Shown::Words(*row, "lStep"));
      continue;
    }
    told.push_back(FormatText("{0} {1} {2} {3}", Shown::Words(*row, "rank"), Shown::Words(*row, "name"),
                              Shown::Words(*row, "tv_point"), Shown::Words(*row, "gift")));
    EXPECT_EQ(Shown::Is(*row, "di"), Shown::Words(*row, "name") == "Guest");
    for (const char* const more : {"more", "btn_box"})
      EXPECT_EQ(Shown::Is(*row, more), told.size() <= 3) << "the first three win more than coins";
    for (std::size_t medal = 0; medal < 3; ++medal)
      EXPECT_EQ(Shown::Is(*row, "medal" + std::to_string(medal)), told.size() == medal + 1);
  }
  EXPECT_EQ(told, expected);
  for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(Text("number_" + std::to_string(i) + "/name"), *group[i]->nickName);
  EXPECT_EQ(Text("UIRank/coinBenefit/Value"), "+6%");
  EXPECT_EQ(Text("UIRank/shopBenefit/Value"), "+3%");
  EXPECT_EQ(Text("UIRank/curLv"), "III");

  Tap("UIRank/btn_box");
  EXPECT_EQ(Text("UIRank/pop/Good0"), "3B") << "the first one's prize";
  EXPECT_TRUE(game.Sees("UIRank/pop/Good1"));
  EXPECT_FALSE(game.Sees("UIRank/pop/Good2"));
  Changes all(game, "UIRank");
  Tap("btn_closePop");
  EXPECT_EQ(all.ReadNew(), "btn_closePop: gone\npop: gone\n");
  Tap("btn_info");
  const auto pages = game.Find("UIRankInfoPop/rule").Children();
  for (const auto& [button, page] :
       {std::pair("btn_left", std::ssize(pages) - 1), {"btn_right", 0}, {"btn_right", 1}}) {
    Tap(std::string("UIRankInfoPop/") + button);
    for (std::ptrdiff_t i = 0; i < std::ssize(pages); ++i) {
      EXPECT_EQ(pages[std::size_t(i)]->Active(), i == page);
      EXPECT_EQ(game.Find("UIRankInfoPop/Points").Child(int(i))->Child(0)->Active(), i == page);
    }
  }
  Tap("UIRankInfoPop/btn_close");

  Tap("btn_divisions");
  EXPECT_THAT(all.ReadNew(), testing::StartsWith("btn_rank/show: gone\n"
                                                 "btn_divisions/hide: gone\n"
                                                 "Body/rank: gone\n"
                                                 "btn_rank/hide: there, RANKING\n"
                                                 "btn_divisions/show: there, DIVISIONS\n"
                                                 "divisions: there, "));
  const auto divisions = Shown::Rows(game.Find("ContentDivisions"));
  ASSERT_EQ(divisions.size(), 15U);
  constexpr const char *kMetals[] = {"Bronze", "Silver", "Gold", "Platinum", "Diamond"}, *kSteps[] = {"III", "II", "I"};
  for (int i = 0; i < 15; ++i) {
    const Node& row = *divisions[std::size_t(14 - i)];
    SCOPED_TRACE(i);
    EXPECT_EQ(Shown::Words(row, "lName"), FormatText("{0} {1}", kMetals[i / 3], kSteps[i % 3]));
    EXPECT_EQ(Shown::Words(row, "coinBenefit"), FormatText("+{0}%", 2 * i));
    EXPECT_EQ(Shown::Words(row, "shopBenefit"), FormatText("+{0}%", i));
    EXPECT_EQ(Shown::Is(row, "goods"), i >= 3) << "divisions have a frame from the fourth on";
    EXPECT_EQ(Shown::Is(row, "myBg"), i == 3);
  }
}

TEST_F(RankPages, TheToolBesideTheReelsShowsThePlayersNeighbours) {
  LogIn("league 7 4\n");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Until("ButtonSpin");
  game.Wait(1);
  EXPECT_EQ(Text("UIThemeRank/lScore"), "+20") << "for the second bet";
  const auto group = RankModel::Instance().GetRankLst(RankModel::kLeague);
  for (std::size_t i = 0; i < 4; ++i) {
    const Node& row = game.Find("UIBottomNormalNode/Row" + std::to_string(i));
    const auto& player = *group[4 + i];
    EXPECT_EQ(Shown::Words(row, "rank"), std::to_string(5 + i));
    EXPECT_EQ(Shown::Words(row, "points"), GroupedText(10 * player.score));
    EXPECT_EQ(Shown::Is(row, "own"), i == 2);
  }
  Tap("UIThemeRank/BtnOpen");
  ExpectOpened("UIRank");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRankThemeGuide);
  game.Until("UIRankThemeGuide/Button");
  game.Wait(10);  // the guide must stay open until its button is pressed
  Tap("UIRankThemeGuide/Button");
  game.Until("UIRank");
}

// An arrow on the league's button shows whether the player has risen or fallen since the page was last open.
TEST_F(RankPages, ItsButtonShowsARiseOrAFall) {
  LogIn("league 7 4\n");
  const auto look = [this] {
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
    game.Until("UIRank");
    game.Wait(1);
    Tap("UIRank/btn_close", 1.5);
  };
  const struct {
    int place;
    bool up, down;
  } steps[] = {{3, true, false}, {12, false, true}, {12, false, false}};
  look();
  for (const auto& step : steps) {
    TriggerEvents("league " + std::to_string(step.place) + "\n");
    game.Wait(62);  // the ranking is requested once a minute
    const Node& button = *game.Find("Rank").FindDeep("Rank");
    EXPECT_EQ(button.Active() && Shown::Is(button, "up"), step.up) << step.place;
    EXPECT_EQ(button.Active() && Shown::Is(button, "down"), step.down) << step.place;
    look();
  }
}

TEST_F(RankPages, ASeasonsEndShowsThePlaceAndBothDivisions) {
  LogIn("league 1 3\nseason over 3\n");
  game.Until("UIRankJS", 60);
  game.Wait(1);
  EXPECT_TRUE(game.Sees("UIRankJS/place2"));
  EXPECT_FALSE(game.Sees("UIRankJS/RankText"));
  EXPECT_EQ(Text("UIRankJS/item/name"), "Guest");
  EXPECT_EQ(Text("UIRankJS/item/gift"), "1B");
  game.Tap("UIRankJS/BtnCollect");
  CollectAward();
  game.Until("lDan");
  game.Wait(0.5);
  EXPECT_EQ(Text("UIRankJS/Title"), "PROMOTION!");
  EXPECT_FALSE(game.Sees("UIRankJS/paiming")) << "the place has already been shown";
  EXPECT_EQ(Text("lDan"), "Silver III");
  EXPECT_EQ(Text("Scale_rankDanImg") + " " + Text("rankDanImg"), "I III");
  EXPECT_EQ(WordsIn(game, "UIRankJS"),
            "PROMOTION!, I, →, III, Silver III, Lobby bonuses, +4%, →, +6%, Purchases, +2%, →, +3%, CONTINUE");
}

// The page shows the old division until the season's result is closed, then the new one.
TEST_F(RankPages, ASeasonCanEndWhileThePageIsOpen) {
  LogIn("league 7 4\n");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  game.Until("UIRank");
  game.Wait(1.5);
  Changes bottom(game, "UIRank/bottom");
  TriggerEvents("season over 17\n");
  game.Until([] { return bool(RankModel::Instance().EndInfo()); }, 70);
  game.Until("UIRankJS", 1);
  game.Wait(1);
  EXPECT_EQ(bottom.ReadNew(), "") << "the old division's bonuses are still shown";
  EXPECT_EQ(Text("UIRankJS/RankText"), "17");
  Tap("UIRankJS/BtnCollect");
  game.Until("lDan");
  game.Wait(0.5);
  EXPECT_EQ(Text("lDan"), "Silver III") << "the old division is shown first";
  game.Wait(2.5);
  EXPECT_EQ(WordsIn(game, "UIRankJS"),
            "DEMOTED, III, →, I, Bronze I, Lobby bonuses, +6%, →, +4%, Purchases, +3%, →, +2%, CONTINUE");
  Tap("btn_next");
  game.Until("UIRankJS/btn_close");
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UIRankJS"), "FRAME LOST, Move up again to win it back., CONTINUE");
  Tap("UIRankJS/btn_close");
  game.Gone("UIRankJS");
  game.Wait(2);
  EXPECT_EQ(bottom.ReadNew(),
            "spRank: white -> orange\n"
            "lStep: III -> I\n"
            "coinBenefit/Value/Text: +6% -> +4%\n"
            "shopBenefit/Value/Text: +3% -> +2%\n");
}

// In the tenth division, a new picture frame replaces the old one. The page about a lost frame must not open then.
TEST_F(RankPages, TheTenthDivisionBringsAnotherFrame) {
  LogIn("league 1 9\nseason over 1\n");
  game.Until("UIRankJS", 60);
  game.Wait(1);
  game.Tap("UIRankJS/BtnCollect");
  CollectAward();
  game.Until("UIRankJS/btn_close", 20);
  EXPECT_EQ(Text("UIRankJS/Title"), "FRAME LOST");
  game.Wait(1);
  game.Tap("UIRankJS/btn_close");
  game.Until("btn_use", 20);
  EXPECT_EQ(Text("UIRankJS/Title"), "NEW FRAME!");
  for (const char* const before : {"paiming", "rankDan"}) EXPECT_FALSE(game.Sees(std::string("UIRankJS/") + before));
}

TEST_F(RankPages, ShowTheLevelThatUnlocksTheLeague) {
  LogIn("", 13);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  game.Until("UIRank");
  game.Wait(1);
  EXPECT_EQ(Text("UIRank/locked/Text"), "REACH LEVEL 20 TO UNLOCK");
}

}  // namespace
