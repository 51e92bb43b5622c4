// The panels of the dream town that show opened boxes, the ranking's best players, and past seasons.

#include "api/account.h"
#include "api/panels/features.h"
#include "api/rank.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/dream_town/book_bars.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/dearm_rank.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/panel_ids.h"
#include "features/dream_town/town_events.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

TEST(BookBar, FillsOnceForEachPrize) {
  const struct {
    BookBars::Left left;
    int total;
    std::vector<std::int64_t> labels;  // points that the bar shows each time it is full, and at the end
  } cases[] = {{{.afterExp = 30}, 120, {30}},
               {{.wildPoint = 20, .addWildPoint = 150}, 100, {100, 70}},
               {{.addRankPoint = 3, .afterExp = 5}, 80, {80, 80, 80, 5}},
               {{.addWildPoint = 50, .addRankPoint = 1}, 0, {0}}};
  for (const auto& each : cases) {
    SCOPED_TRACE(testing::PrintToString(each.labels));
    BookBars::Left left = each.left;
    std::vector<std::int64_t> labels;
    BookBars::Bar bar{.isFull = true};
    while (bar.isFull && labels.size() < 10) {
      bar = BookBars::Next(left, each.total);
      labels.push_back(bar.label);
    }
    EXPECT_EQ(labels, each.labels);
  }
}

struct DreamShows : GameFixture {
  ExpectSounds sounds;
  explicit DreamShows(const std::string& events = "") {
    Player::newcomer.level = 30;
    GameFixture::LogIn("dream guide 3\n" + events);
    game.Until("GameEntry_1000", 60);
    game.Wait(3);
  }
  static BuildDreamModel& Model() { return BuildDreamModel::Instance(); }
  static DreamBookAddPoint Points(int book, int levelBefore, int expBefore, int levelAfter, int expAfter) {
    return {.bookID = book,
            .beforeLv = levelBefore,
            .beforeExp = expBefore,
            .afterLv = levelAfter,
            .afterExp = expAfter,
            .addPoint = 10};
  }
  static std::int64_t StarCoins(int town, int star) {
    return Model().Cfg()->bookCfg[std::size_t(town) - 1]->lvReward[std::size_t(star)]->num;
  }
  int ended = 0;
  void OpenBooks(std::vector<msg::Sub<DreamBookAddPoint>> books) {
    LayerManager::OpenPanel(LayerID::UIBuildDreamOpenBox2,
                            UIBuildDreamOpenBox2Data{.addPoint = std::move(books),
                                                     .rankPointAdd = DreamTownRankPointAdd{.afterRankPoint = 4},
                                                     .callBack = [this] { ++ended; }});
  }
};

// The panel first shows the new points, for four towns at a time. Then each town with new stars has a page of its own.
TEST_F(DreamShows, TownsAreShownInTurnAndNewStarsAfterThem) {
  std::vector<msg::Sub<DreamBookAddPoint>> books;
  for (int book = 1; book <= 5; ++book) books.push_back(Points(book, 0, 0, 0, 10));
  books.back()->afterLv = 1, books.back()->afterExp = 5;
  OpenBooks(std::move(books));
  game.Until("nItem3/pbItem");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("nItem1/lAdd"), "+10");
  Changes cards(game, "UIBuildDreamOpenBox2");
  game.Wait(1.5);
  EXPECT_EQ(cards.ReadNew(),
            "nItem0/pbItem/Bar/spPro: 0% -> 50%\n"
            "nItem0/pbItem/Bar/lExp: 0/20 -> 10/20\n"
            "nItem1/pbItem/Bar/spPro: 0% -> 50%\n"
            "nItem1/pbItem/Bar/lExp: 0/20 -> 10/20\n"
            "nItem2/pbItem/Bar/spPro: 0% -> 50%\n"
            "nItem2/pbItem/Bar/lExp: 0/20 -> 10/20\n"
            "nItem3/pbItem/Bar/spPro: 0% -> 50%\n"
            "nItem3/pbItem/Bar/lExp: 0/20 -> 10/20\n");
  std::set<const void*> pictures;
  for (const std::string town : {"nItem0", "nItem1", "nItem2", "nItem3"}) {
    EXPECT_EQ(game.Text(town + "/lExp"), "10/20");
    EXPECT_EQ(game.Text(town + "/ContentValue"), Coins::TransSymbolValue(StarCoins(town.back() - '0' + 1, 0), 3));
    pictures.insert(game.Find(town + "/spIcon").Get<Image>()->sprite->art.get());
  }
  EXPECT_EQ(pictures.size(), 4U);
  const auto at = [this](const char* card) { return game.Find(card).Position(); };
  for (const auto& [left, right] : {std::pair("nItem0", "nItem1"), {"nItem2", "nItem3"}}) {
    EXPECT_GT(at(right).x, at(left).x + 300);
    EXPECT_EQ(at(right).y, at(left).y);
  }
  EXPECT_GT(at("nItem0").y, at("nItem2").y + 400);
  game.Gone("nItem3/pbItem");
  game.Wait(1);
  EXPECT_EQ(cards.ReadNew(),
            "nItem0/pbItem/bg0: gone\n"
            "nItem1: gone\n"
            "nItem2: gone\n"
            "nItem3: gone\n"
            "bg2: there\n"
            "nItem0/pbItem/Picture/spIcon: 1 -> 5\n"
            "nItem0/pbItem/nStar/UIBuildDreamStar/spStar0: dream_unlit_1 -> dream_unlit_3\n"
            "nItem0/pbItem/nStar/UIBuildDreamStar/spStar1: dream_unlit_1 -> dream_unlit_3\n"
            "nItem0/pbItem/nStar/UIBuildDreamStar/spStar2: dream_unlit_1 -> dream_unlit_3\n"
            "nItem0/pbItem/nStar/UIBuildDreamStar/spStar3: dream_unlit_1 -> dream_unlit_3\n"
            "nItem0/pbItem/nStar/UIBuildDreamStar/spStar4: dream_unlit_1 -> dream_unlit_3\n"
            "nItem0/pbItem/Bar/spPro: 50% -> 0%\n"
            "nItem0/pbItem/Bar/lExp: 10/20 -> 0/20\n"
            "nItem0/pbItem/nAward/ContentValue: 40M -> 120M\n");
  game.Wait(2);
  EXPECT_EQ(cards.ReadNew(),
            "nMask0: gone\n"
            "spStar0: dream_unlit_3 -> star\n"
            "spPro: 0% -> 100%\n"
            "lExp: 0/20 -> 20/20\n");
  game.Wait(1.2);
  EXPECT_EQ(cards.ReadNew(),
            "spPro: 100% -> 13%\n"
            "lExp: 20/20 -> 5/40\n"
            "ContentValue: 120M -> 240M\n");
  game.Until([] { return Node::FindActive("UIBuildDreamOpenBox3") != nullptr; }, 20);
  game.Wait(0.5);
  EXPECT_EQ(game.Text("lCardName"), "Jungle Camp");
  const std::string buildings[] = {"Tree House", "Stone Head", "Gate", "Temple", "Pagoda"};
  for (int star = 0; star < 5; ++star) {
    const Node& row = game.Find("nCard" + std::to_string(star));
    EXPECT_EQ(row.FindDeep("lName")->Get<Text>()->GetText(), buildings[star]);
    EXPECT_EQ(row.FindDeep("jp")->Get<Text>()->GetText(), Coins::TransGoldValue(StarCoins(5, star), 9));
    EXPECT_FALSE(row.FindDeep("nFinish")->Active());
  }
  Changes town(game, "UIBuildDreamOpenBox3");
  game.Wait(2.5);
  EXPECT_EQ(town.ReadNew(),
            "nMask1: there\n"
            "nMask2: there\n"
            "nMask3: there\n"
            "nMask4: there\n"
            "Place0/spStar0: there\n"
            "nEffect: there\n");
  game.Wait(3);
  EXPECT_EQ(town.ReadNew(),
            "nCard0/pbItem/nUnFinish: gone\n"
            "nEffect: gone\n"
            "nFinish: there\n"
            "UICollectCoin: there, 1,000,000,000\n");
  EXPECT_EQ(ended, 0);
  game.Gone("UIBuildDreamOpenBox3", 20);
  EXPECT_EQ(ended, 1);
  sounds.Expect({"bld_star_up", "bld_raise_complete"});
}

// The panel that shows opened boxes depends on their content:
//  - UIBuildDreamOpenBox3: no points for the ranking
//  - UIBuildDreamOpenBox4: also points for the ranking, whose prizes are crowns
TEST_F(DreamShows, PointsForTheRankingPassItsCrowns) {
  OpenBooks({Points(1, 6, 70, 6, 0), Points(2, 4, 0, 5, 0)});
  game.Until([] { return Node::FindActive("UIBuildDreamOpenBox3") || Node::FindActive("UIBuildDreamOpenBox4"); }, 30);
  EXPECT_TRUE(game.Sees("UIBuildDreamOpenBox3"));
  game.Until([this] { return ended == 1; }, 30);
  auto ranked = Points(1, 6, 70, 6, 0);
  ranked.addRankPoint = 1;
  OpenBooks({std::move(ranked), Points(2, 4, 0, 5, 0)});
  game.Until("UIBuildDreamOpenBox4", 30);
  EXPECT_EQ(game.Text("lOld"), "0");
  EXPECT_EQ(game.Text("lNew"), "4");
  EXPECT_EQ(game.Text("UIBuildDreamOpenBox4/lExp"), "0/3");
  EXPECT_EQ(game.Text("UIBuildDreamOpenBox4/ContentValue"),
            Coins::TransSymbolValue(Model().Cfg()->crownProgress.front()->crownGoods->num, 3));
  std::string last;
  float filled = 0;
  game.Until(
      [&] {
        if (const Node* const panel = Node::FindActive("UIBuildDreamOpenBox4")) {
          last = panel->FindDeep("lExp")->Get<Text>()->GetText();
          filled = panel->FindDeep("spPro")->Get<Image>()->fillAmount;
        }
        return ended == 2;
      },
      30);
  EXPECT_EQ(last, "4/8") << "towards the next crown";
  EXPECT_FLOAT_EQ(filled, 4 / 8.F);
  EXPECT_FALSE(game.Sees("UIBuildDreamOpenBox3"));
}

struct RankedShows : DreamShows {
  RankedShows() : DreamShows("dream rank 40\n") {
    LayerManager::OpenPanel(LayerID::UIBuildDreamMain);
    game.Until("UIBuildDreamMain");
    game.Wait(1);
    GameApp::Interface().SendEvent(BuildDreamChangePageEvent{.index = 6});
  }
  static void ListOf(int count, int own) {
    Model().RankLst.clear();
    for (int i = 0; i < count; ++i)
      Model().RankLst.push_back(UserRankPointsInfo{
          .userID = i == own ? GameApp::Interface().GetModel<IAccountModel>()->UserID() : 1'000'000 + i,
          .score = 10 * (count - i)});
    Model().RankLst.push_back(UserRankPointsInfo{});  // the list's last entry, which repeats the player's own
  }
  static std::vector<std::string> Rows(const std::string& holder) {
    std::vector<std::string> places;
    for (const Node* const slot : Node::FindActive("UIBuildDreamMain")->FindDeep("Content")->Find(holder)->Children())
      if (slot->ChildCount() > 0) places.push_back(slot->Child(0)->Find("rank/Text")->Get<Text>()->GetText());
    return places;
  }
};

// The ranking shows the three best players, and those around the player's own place.
TEST_F(RankedShows, ThePlayerIsShownAmongTheBestBuilders) {
  const struct {
    int players, own;
    const char* holder;
    std::vector<std::string> places;
    float way;
  } cases[] = {{120, 0, "mid/userContent_7", {"4", "5", "6", "7", "8", "9", "10"}, 0},
               {120, 5, "mid/userContent_7", {"4", "5", "6", "7", "8", "9", "10"}, 1000},
               {120, 9, "mid/userContent_7", {"4", "5", "6", "7", "8", "9", "10"}, 1962},
               {120, 10, "mid/userContent_5", {"8", "9", "10", "11", "12"}, 1962},
               {120, 40, "mid/userContent_5", {"38", "39", "40", "41", "42"}, 1962},
               {120, 97, "bottom/userContent", {"95", "96", "97", "98", "99"}, 1675},
               {120, 99, "bottom/userContent", {"96", "97", "98", "99", "100"}, 1675},
               {120, -1, "bottom/userContent", {"96", "97", "98", "99", "100"}, 1675},
               {2, -1, "bottom/userContent", {}, 1675}};
  auto& strip = *Node::FindActive("UIBuildDreamMain")->FindDeep("Town_7")->Get<DearmRank>();
  for (const auto& each : cases) {
    SCOPED_TRACE(each.own);
    ListOf(each.players, each.own);
    strip.UpdateRankInfo();
    EXPECT_EQ(Rows(each.holder), each.places);
    EXPECT_EQ(Rows("top/userContent"), (std::vector<std::string>{"1", "2", "3"}));
    EXPECT_EQ(strip.node->FindDeep("Content")->anchoredPosition.y, each.way);
    EXPECT_FALSE(strip.node->FindDeep("bottom")->Find("lock")->ActiveSelf()) << "all towns are built";
  }
}

// Only points for the dream town's ranking count. Those for other rankings change nothing.
TEST_F(RankedShows, NewPointsMoveThePlayerUpAtOnce) {
  ListOf(8, 4);
  const auto add = [](int type, std::int64_t points) {
    GameApp::Interface().SendEvent(
        RankCommonAddPointEvent{.msg = RankCommonAddPoint{.rankType = type, .userPoint = points}});
  };
  add(102, 1000);
  EXPECT_EQ(Model().RankLst[4]->score, 40);
  add(103, 75);
  EXPECT_EQ(game.Text("dreamBuild/rank/rank"), "2");
  EXPECT_EQ(game.Text("dreamBuild/rank/rankPoint"), "75");
}

// While a town's details are open, the boxes are hidden.
TEST_F(RankedShows, ATownsDetailsReplaceTheBoxes) {
  const auto boxes = [] {
    return Node::FindActive("UIBuildDreamMain")->FindDeep("buildBox")->Get<CanvasGroup>()->alpha;
  };
  const auto turnTo = [](int page) { GameApp::Interface().SendEvent(BuildDreamChangePageEvent{.index = page}); };
  turnTo(0);
  game.Tap("btn_town");
  game.Tap("btn_town");  // ignored, as the details are still opening
  turnTo(1);
  game.Wait(2);
  EXPECT_TRUE(game.Sees("buildDetail"));
  EXPECT_EQ(boxes(), 0);
  turnTo(6);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("buildDetail"));
  EXPECT_EQ(boxes(), 1);
  turnTo(1);
  game.Tap("btn_town");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("buildDetail"));
  EXPECT_EQ(boxes(), 1);
}

// The pages show the towns in the order of their numbers, and then the ranking.
TEST_F(RankedShows, APastSeasonHasAPageForEachTownAndItsRanking) {
  LayerManager::OpenPanel(
      LayerID::UIBuildDreamExhibitionDetail,
      UIBuildDreamExhibitionDetailData{
          .info = DreamTownCollection{.season = 2, .bookID = {305, 102}, .rankPoint = 9, .rank = 12}});
  game.Until("UIBuildDreamExhibitionDetail");
  EXPECT_EQ(game.Text("lSeason"), "SEASON 2");
  Changes page(game, "UIBuildDreamExhibitionDetail");
  for (const auto& [town, stars] : {std::pair(1, 2), {3, 5}}) {
    EXPECT_EQ(game.Text("lName"), Model().GetLocalBuildDreamCfg(town)->name);
    for (std::size_t building = 0; building < 5; ++building)
      EXPECT_EQ(game.Text("nCard" + std::to_string(building) + "/lName"),
                Model().GetLocalBuildDreamCfg(town)->cardNameLst[building]);
    const auto isLit = [](const Image* star) { return star->sprite->name == "star"; };
    EXPECT_EQ(std::ranges::count_if(game.Find("UIBuildDreamExhibitionDetail/nStar").GetAllBelow<Image>(), isLit),
              stars);
    game.Tap("UIBuildDreamExhibitionDetail/Right");
  }
  EXPECT_EQ(page.ReadNew(),
            "nStar: gone\n"
            "nBuildName: gone\n"
            "Right: gone\n"
            "Point/Light: gone\n"
            "Card/lName: Harbor Town -> Crown Square\n"
            "spIcon: 1 -> 7\n"
            "lDetail: Ships from all over the world call here. -> The best builders meet here.\n"
            "nRank: there, RANKING: 12th Ranking points 9\n"
            "Left: there\n"
            "Point#2/Light: there\n");
  game.Tap("UIBuildDreamExhibitionDetail/Left");
  game.Tap("BtnFDJ");
  game.Until("Town_3");
  for (const char* const part : {"btn_town", "miwu"}) EXPECT_FALSE(game.Sees(std::string("Town_3/") + part)) << part;
  game.Tap("UIBuildDreamExhibitionPreview/BtnClose");
  game.Gone("UIBuildDreamExhibitionPreview");
  game.Tap("UIBuildDreamExhibitionDetail/Right");
  game.Tap("BtnFDJ");
  game.Until("UIBuildDreamExhibitionPreview/Town_7");
  EXPECT_FALSE(game.Sees("UIBuildDreamExhibitionPreview/Button"))
      << "there is nothing to open from a past season's picture";
}

}  // namespace
