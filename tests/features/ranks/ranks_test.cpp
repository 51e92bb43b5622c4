#include "api/account.h"
#include "api/game_app.h"
#include "api/profile_model.h"
#include "api/rank.h"
#include "api/user.h"
#include "engine/native_layer.h"
#include "features/ranks/panel_ids.h"
#include "features/ranks/rank_model.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "guided.h"
#include "heard.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"

namespace {

struct League : GameFixture {
  ExpectSounds sounds;
  League() { game.balance.isExact = game.numbers.countsCoins = true; }
  void LogIn(const std::string& events) {
    Player::newcomer.level = 20;
    Player::newcomer.clientSt |= 0xf << 16;  // marks the guides for gems as seen, so that they don't open
    Player::newcomer.pbStatus |= 1 << 15;    // marks the league's guide as seen
    GameFixture::LogIn(events);
  }
  static int Division() { return GameApp::Interface().GetModel<IProfileModel>()->SectionRank(); }
  std::string OwnPrize() {
    for (const Node* const row : game.Find("UIRank/Rows").Children())
      if (const Node* const mark = row->Find("di"); mark && mark->ActiveSelf())
        return row->Find("gift/Info")->Get<Text>()->GetText();
    return {};
  }
  static std::int64_t Points() {
    return *RankModel::Instance().GetRankLst(RankModel::kLeague).at(std::size_t(Place()))->score;
  }
  static int Place() {
    return RankModel::Instance().GetUserRank(RankModel::kLeague,
                                             GameApp::Interface().GetModel<IAccountModel>()->UserID());
  }
};

TEST_F(League, TheWindowAroundThePlayerIsAlwaysFull) {
  LogIn("");
  game.Until("GameEntry_1000");
  constexpr int kOtherRanking = 7;
  const struct {
    int players, own, first, shown;
  } cases[] = {{10, 0, 0, 4}, {10, 1, 0, 4}, {10, 5, 3, 4}, {10, 9, 6, 4}, {3, 2, 0, 3}, {1, 0, 0, 1}, {3, -1, 0, 0}};
  for (const auto& c : cases) {
    PlatEvent::Rsp_GetRankList list{.rankType = kOtherRanking};
    for (int i = 0; i < c.players; ++i) list.rankInfoList.push_back(PlatEvent::UserRankPointsInfo{.userID = i + 1});
    RankModel::Instance().SetRankLst(std::move(list));
    const auto around = RankModel::Instance().GetThemeRankList(kOtherRanking, c.own < 0 ? 99 : c.own + 1);
    ASSERT_EQ(int(around.size()), c.shown) << c.own;
    if (c.shown > 0) EXPECT_EQ(around.front().rank, c.first) << c.own;
  }
}

TEST_F(League, OpensAtThePlayersRow) {
  LogIn("league 12 3\n");
  game.Until("GameEntry_1000");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  game.Until("UIRank");
  game.Wait(1.5);
  const Node& rows = game.Find("UIRank/Rows");
  const Rect seen = rows.GetAbove<ScrollView>()->node->WorldRect();
  int owns = 0;
  for (const Node* const row : rows.Children()) {
    const Node* const mark = row->Find("di");
    if (!mark || !mark->ActiveSelf()) continue;
    const Rect own = row->WorldRect();
    EXPECT_GE(own.y, seen.y);
    EXPECT_LE(own.y + own.height, seen.y + seen.height);
    ++owns;
  }
  EXPECT_EQ(owns, 1);
}

TEST_F(League, IsExplainedStepByStepWithAFilmWhereTheDeviceCanShowIt) {
  constexpr int kVersion = 9;
  LogIn("");
  game.Until("GameEntry_1000");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRank);
  for (const char* const device : {"101359", "101360"}) {
    NativeLayer::SetAction(kVersion, [device](const NativeCall&) { return device; });
    game.Until("UIRank");
    game.Wait(1);
    game.Tap("btn_rank");
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRankGuide);
    for (const auto& [step, told] : {std::pair<std::string, const char*>("UIGuideRank", "Podium: This is the league"),
                                     {"UIGuideRankFirst", "ScrollView: The best of the group"},
                                     {"UIRankGuideSecond", "Reels: Win, collect points"},
                                     {"UIRankGuideThird", "bottom: Your division"},
                                     {"UIRankGuideFourth", "btn_divisions: Here are all divisions"},
                                     {"UIRankGuideFifth", "divisionsSCView: The higher"}}) {
      if (step == "UIRankGuideSecond" && device == std::string("101359")) continue;
      game.Until(step, 3);
      game.Wait(0.5);
      EXPECT_THAT(ToldBy(game.Find(step)), testing::StartsWith(told));
      game.Tap(step + "/Button");
    }
    game.Gone("UIRankGuideFifth");
  }
}

TEST_F(League, SpinsBringPointsAndAHigherPlace) {
  LogIn("league 12\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  const int before = Place();
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Until("ButtonSpin");
  game.Wait(1);
  ForceLosingSpins();
  for (int i = 0; i < 4; ++i) {
    SpinOnce(game);
  }
  EXPECT_LT(Place(), before);
  game.Wait(3);
  for (int row = 0; row < 4; ++row) {
    const Node& line = game.Find("UIBottomNormalNode/Row" + std::to_string(row));
    if (Shown::Is(line, "own")) EXPECT_EQ(Shown::Words(line, "rank"), std::to_string(Place() + 1));
  }
}

TEST_F(League, ShowsWhetherABetBringsDoublePoints) {
  Player::newcomer.level = 20, Player::newcomer.coins = 10'000'000;
  EnterAMachine("league 1\n");
  EXPECT_EQ(game.Text("UIThemeRank/lTip"), "150M 2X");
  const std::string before = game.Text("lScore");
  game.Tap("ButtonMaxBet");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIThemeRank/lTip"), "2X now!");
  EXPECT_NE(game.Text("lScore"), before);
  game.Wait(6);
  EXPECT_FALSE(game.Sees("UIThemeRank/lTip"));
  const std::int64_t points = Points();
  SpinOnce(game, 1);
  const auto shown = GameApp::Interface().GetModel<IProfileModel>()->TransRankPoint(Points() - points);
  EXPECT_EQ("+" + std::to_string(shown), game.Text("lScore")) << "also in the first place";
}

TEST_F(League, AWonSeasonIsPaidOnceAndLeadsIntoTheNextDivision) {
  LogIn("league 1 3\nseason over 1\n");
  game.Until("UIRankJS", 60);
  const std::int64_t paid = Coins();
  EXPECT_EQ(paid, 1'000'000 + 2 * 15 * 4 * 20'000) << "the balance has it before it is shown";
  EXPECT_EQ(OwnPrize(), "2.4B") << "the prize of the season's division";
  game.Wait(1);
  game.Tap("UIRankJS/BtnCollect");
  CollectAward();
  game.Until("lDan");
  EXPECT_EQ(game.Text("lDan"), "Silver III");
  game.Until("btn_use", 20);  // the last page about the season's end opens by itself, with the new picture frame
  game.Wait(0.5);
  game.Tap("btn_use");
  game.Gone("UIRankJS");
  EXPECT_EQ(Division(), 4);
  EXPECT_EQ(GameApp::Interface().GetModel<IProfileModel>()->HeadFrame(), 40'004);
  game.Tap("UIRank/btn_close");
  game.Gone("UIRank");
  EXPECT_EQ(Coins(), paid);
  EXPECT_EQ(GameApp::Interface().GetSystem<IRankSystem>()->SectionStoreAdd(), 0.03);
  sounds.Expect({"rank_results_in", "rank_promotion", "rank_icon"});
}

// The player closes the page after collecting the season's prize. The season's end must not be shown again.
TEST_F(League, ASeasonsEndCountsAsSeenOnceItsPrizeIsCollected) {
  LogIn("league 1 3\nseason over 1\n");
  game.Until("UIRankJS", 60);
  game.Wait(1);
  game.Tap("UIRankJS/BtnCollect");
  game.Until("UIAward");
  game.Wait(1);
  game.Tap("UIAward/BtnCollect");
  game.Tap("UIRank/btn_close");
  game.Gone("UIRank");
  EXPECT_FALSE(RankModel::Instance().EndInfo());
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIRankJS")) << "it must not open over other pages";
}

TEST_F(League, ASeasonsEndUnseenAtLogoutIsShownAtTheNextLogin) {
  LogIn("league 1 3\nseason over 1\n");
  game.Until("UIRankJS", 60);
  game.Wait(70);  // in seconds; by then, the game has received the result, which the server sends only once
  LogOut();
  game.Gone("UIRankJS");
  game.Tap("BtnLater");
  game.Until("UIRankJS", 60);
  EXPECT_EQ(OwnPrize(), "2.4B");
}

// The player logs out after collecting the prize, when the new division is shown.
TEST_F(League, TheNextLoginGoesOnAfterTheCollectedPrize) {
  const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
  LogIn("league 1 3\nseason over 1\n");
  game.Tap("UIRankJS/BtnCollect");
  CollectAward();
  game.Until("UIRankJS/rankDan");
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(1);
  EXPECT_EQ(user->VisibleGold(), user->Gold());
  game.Until("UIRankJS");
  EXPECT_EQ(game.Text("UIRankJS/Title"), "PROMOTION!");
  game.Until("UIRankJS/btn_use", 20);
}

TEST_F(League, TheOpenStoreChangesToTheNewDivision) {
  LogIn("league 10 7\n");
  game.Until("GameEntry_1000");
  game.Wait(1.5);
  game.Tap("BtnBuy");
  game.Until("UILobbyShop");
  game.Wait(1);
  EXPECT_EQ(game.Text("ShopItem/counts"), "1,590,000M");
  TriggerEvents("season over 20\n");
  game.Until([] { return Division() == 6; }, 90);
  game.Wait(0.5);
  EXPECT_EQ(game.Text("ShopItem/counts"), "1,575,000M");
}

TEST_F(League, ADemotionTakesTheDivisionsFrame) {
  LogIn("league 1 4\nseason over 17\n");
  game.Until("UIRankJS", 60);
  game.Wait(1);
  game.Tap("UIRankJS/BtnCollect");  // closes this step, as there is no prize to collect
  game.Until("lDan");
  game.Expect("lDan", "Bronze I");
  game.Tap("btn_next");
  game.Until("UIRankJS/btn_close");
  game.Wait(0.5);
  game.Tap("UIRankJS/btn_close");
  game.Gone("UIRankJS");
  EXPECT_EQ(Division(), 3);
  sounds.Expect({"rank_number", "rank_decline", "rank_lock"});
}

}  // namespace
