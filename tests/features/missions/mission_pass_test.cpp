#include <numeric>

#include "api/game_app.h"
#include "api/mail.h"
#include "api/mission.h"
#include "api/plat_config.h"
#include "api/user.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;

namespace {

template <class T>
Ref<T> Model() {
  return GameApp::Interface().GetModel<T>();
}

// 10 stars are the first level, 22 the second one, 52 the fourth, 1170 the last.
struct MissionPassPage : WholeGame {
  static constexpr std::int64_t kPlus = 3 * 150'000;  // for each level of the pass, at his own
  static constexpr std::int64_t kFree = 90'000;       // for each of the first nine

  void Open(const std::string& events) {
    Player::newcomer.level = 10;
    WholeGame::LogIn(events);
    game.Until("Mission", 60);
    game.Wait(3);
    game.Tap("Mission/BtnItem");
    game.Until("UIMissionFramework");
    game.Wait(1);
    game.Tap("LabelPass");
    game.Until("UIPass");
    game.Wait(1);
  }
  void TakeAward() {
    game.Until("UIAward");
    game.Wait(1);
    game.Tap("BtnCollect");
    game.Gone("UIAward");
    game.Wait(1);
  }
  static std::int64_t Coins() { return Model<IUserModel>()->Gold(); }
  static UserPassInfo& His() { return *Model<IMissionModel>()->UserPassInfo(); }
};

TEST_F(MissionPassPage, ItsFreeGiftsAreCollectedOneByOneOrTogether) {
  Open("missions stars 52\n");
  const std::int64_t before = Coins();
  game.Tap("level4/right/award/cell0");
  game.Until("UIPassCollect");
  game.Wait(1);
  game.Tap("UIPassCollect/collectButton");
  game.Gone("UIPassCollect");  // coins alone fly from there
  EXPECT_EQ(Coins(), before + kFree);

  game.Tap("UIPass/collectButton");
  game.Until("UIPassCollect");
  game.Wait(1);
  game.Tap("UIPassCollect/collectButton");
  game.Gone("UIPassCollect");
  EXPECT_EQ(Coins(), before + 4 * kFree);
  EXPECT_FALSE(game.Sees("UIPass/collectButton"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(MissionPassPage, WhoBuysItGetsTheGiftsOfTheLevelsThatHeHas) {
  Open("missions stars 22\n");
  game.Tap("UIPass/unlockButton");
  game.Until("UIPassBuyPlus");
  game.Wait(1);
  game.Tap("normalBuy");
  TakeAward();
  game.Until([] {  // a key of the week comes with it
    if (const Ref<UIPanel> key = LayerManager::FindPanel("UITreasureFirstGet")) key->CloseSelf();
    return bool(LayerManager::FindPanel("UIPassBuyPlusCollect"));
  });
  game.Wait(1);
  game.Tap("check");
  game.Gone("UIPassBuyPlusCollect");
  CloseVipNews();
  EXPECT_FALSE(game.Sees("UIPass/unlockButton"));

  const std::int64_t before = Coins();
  game.Tap("UIPass/collectButton");
  game.Until("UIPassCollectPlus");
  game.Wait(1);
  game.Tap("UIPassCollectPlus/collect");
  game.Gone("UIPassCollectPlus");
  EXPECT_EQ(Coins(), before + 2 * kFree + (1 + 2) * kPlus);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(MissionPassPage, LevelsCostDiamondsOnceAndKeepTheStarsOnTheWay) {
  Open("missions stars 15\n");
  const std::int64_t diamonds = Model<IUserModel>()->Diamond();
  ASSERT_GE(diamonds, 80);
  game.Tap("buyLevelButton");
  game.Until("UIPassBuyLevel");
  game.Wait(1);
  game.Tap("buyGroup0/buyLevel");
  game.Gone("UIPassBuyLevel");
  game.Wait(3);
  EXPECT_EQ(His().lv, 4);
  EXPECT_EQ(His().exp, 52 + 5);
  EXPECT_EQ(Model<IUserModel>()->Diamond(), diamonds - 80);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(MissionPassPage, SellsNoMoreLevelsThanThereAre) {
  Open("missions stars 860\n");
  game.Tap("UIPass/unlockButton");
  game.Until("UIPassBuyPlus");
  EXPECT_EQ(His().lv, 25);
  EXPECT_EQ(game.Text("lBottom"), "+ 5 LEVELS");
  ReplaceFile(Folders::Persistent() + "/next_events.txt", "missions stars 400\n");
  game.Until([] { return His().lv == 30; });
  EXPECT_FALSE(game.Sees("addBuy"));
  EXPECT_TRUE(game.Sees("normalBuy"));
}

TEST_F(MissionPassPage, BehindTheLastLevelThereIsAChest) {
  Open("missions stars 2000\n");
  const std::int64_t before = Coins();
  EXPECT_EQ(His().lv, 30);
  game.Tap("passFullBox/box");
  TakeAward();
  EXPECT_EQ(Coins(), before + 1'000'000);
  EXPECT_EQ(His().chestSt, 1);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(MissionPassPage, WhatIsLeftWhenTheSeasonEndsComesByMail) {
  constexpr std::int64_t kUser = 123'456;
  Database base(Folders::Persistent() + "/players.db");
  const auto keep = [&](const std::string& name, const std::string& note) {
    base.Run("REPLACE INTO notes VALUES (?, ?, ?)", {kUser, name, note});
  };
  keep("mission pass", msg::Serialize(UserPassInfo{.lv = 3, .exp = 36, .plusFlag = 0}));
  keep("mission pass season", "1700000000");
  Open("");
  EXPECT_EQ(His().lv, 0);
  EXPECT_EQ(Coins(), Player::newcomer.coins);
  const auto* const mail = Model<IMailModel>()->Mails.Find(2);  // after the welcome
  ASSERT_TRUE(mail);
  EXPECT_EQ(*(*mail)->title, "Mission pass");
  EXPECT_EQ((*mail)->packages.at(0)->num, 3 * kFree);
}

TEST_F(MissionPassPage, ListsWhatIsStillToBeCollected) {
  Open("missions stars 52\n");
  const auto goods = [](int kind, int num) { return GoodsCfg{.type = kind, .num = num}; };
  auto& levels = Model<IPlatConfig>()->PlatCfg()->passInfo->levelCfgs;
  levels[1]->normalCfg = {goods(1, 10), goods(2, 3)};
  levels[2]->normalCfg = {goods(1, 20)};
  levels[3]->normalCfg = {goods(1, 40)};
  levels[3]->normalGoods = {Pro_GoodsInfo{.id = 100001, .type = 1, .num = 2}, Pro_GoodsInfo{.id = 5, .type = 1}};
  levels[3]->plusCfg = {goods(1, 80)};
  levels[4]->normalCfg.clear();
  levels[4]->normalGoods = {Pro_GoodsInfo{.id = 100001, .type = 1, .num = 5}, Pro_GoodsInfo{.type = 2, .num = 60}};
  GameApp::Interface().GetSystem<IMissionSystem>()->ReadOlderGoods(*Model<IPlatConfig>()->PlatCfg()->passInfo);
  His().normalStatus = {1 << 2};
  const struct {
    int from, to;
    bool free, plus, sum;
    std::vector<std::pair<int, int>> found;
  } cases[] = {
      {1, 3, true, false, false, {{1, 10}, {2, 3}, {100001, 2}, {1, 40}}},
      {1, 3, true, false, true, {{1, 50}, {2, 3}, {100001, 2}}},
      {3, 3, true, true, true, {{1, 120}, {100001, 2}}},
      {2, 2, true, false, false, {}},
      {4, 4, true, false, false, {{100001, 5}, {1, 60}}},
      {31, 99, true, true, false, {}},
  };
  for (const auto& c : cases) {
    std::vector<std::pair<int, int>> found;
    for (const auto& thing : GameApp::Interface().GetSystem<IMissionSystem>()->GetSomePassLevelReward(
             c.from, c.to, c.free, c.plus, c.sum, 1, 0))
      found.emplace_back(*thing->type, int(*thing->num));
    EXPECT_EQ(found, c.found) << c.from << " to " << c.to;
  }
}

}  // namespace
