#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/mail.h"
#include "api/seasonal.h"
#include "api/user.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;

namespace {

struct Holiday : WholeGame {
  static constexpr std::int64_t kFree = 90'000;       // for a level of the pass
  static constexpr std::int64_t kGold = 3 * 200'000;  // for each of its levels, at his own

  void LogIn(const std::string& events) {
    Player::newcomer.level = 10;
    WholeGame::LogIn(events);
    game.Until("GameEntry_1000", 60);
    game.Wait(2);
    TapLobbyButton("Halloween");
    game.Until("UIHalloweenMain");
    game.Wait(1);
  }
  void OpenPass(const std::string& events) {
    LogIn("holiday 1\n" + events);
    game.Tap("Tile1");
    game.Until("UIHalloweenPassInfo");
    game.Wait(1);
  }
  void Collect(const std::string& panel, const std::string& button) {
    game.Tap("CollectBtn");
    game.Until(panel);
    game.Wait(1);
    game.Tap(panel + "/" + button);
    game.Gone(panel);
    game.Wait(1);
    if (!game.Sees("UIAward")) return;  // coins alone flew from there
    game.Tap("BtnCollect");
    game.Gone("UIAward");
    game.Wait(1);
  }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
  static UserPassInfo& Pass() { return *GameApp::Interface().GetSystem<IHalloweenSystem>()->GetUserPassInfo(); }
};

TEST_F(Holiday, EachPartHasItsOwnDatesAndAllEndTogether) {
  LogIn("holiday 1\nholiday points 50\nholiday ends 40\n");
  EXPECT_TRUE(game.Sees("Tile3/nLock"));  // the piggy sale comes on the second day
  game.Tap("Tile3");
  game.Until("nUnLockTip");
  EXPECT_FALSE(game.Sees("UIHalloweenPromotePig"));
  game.Tap("Tile2");
  game.Until("UIHalloweenRank");
  game.Gone("UIHalloweenMain", 60);
  EXPECT_FALSE(game.Sees("UIHalloweenRank"));
  EXPECT_FALSE(GameApp::Interface().GetSystem<IHalloweenSystem>()->CheckIsShow());
  game.Until(
      [] { return GameApp::Interface().GetModel<IMailModel>()->Mails.Size() == 3; });  // for his level and his place
  for (const char* const gone : {"UIHalloweenLobbyEntry", "UIHalloweenPromotePig"}) EXPECT_FALSE(game.Sees(gone));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Holiday, TheFreeBoxBringsPointsAndLevelsBringGifts) {
  OpenPass("holiday points 110\n");  // 40 for each level
  game.Tap("BtnBoxClose");
  game.Until("BtnBoxOpen");
  game.Wait(5);
  EXPECT_EQ(game.Text("lCurNum"), "120");
  const std::int64_t before = Coins();
  Collect("UIPassCollect", "collectButton");
  EXPECT_EQ(Coins(), before + 3 * kFree);
  EXPECT_FALSE(game.Find("CollectBtn").Get<Button>()->Interactable());
  game.Tap("BtnBoxOpen");  // it is empty for some hours
  game.Wait(2);
  EXPECT_EQ(game.Text("lCurNum"), "120");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Holiday, WhatCameTogetherBehindTheLastLevelIsPaidOnceToWhoBuysATrack) {
  constexpr std::int64_t kEndless = 31 * kGold;
  OpenPass("holiday points 1325\n");  // 1200 are the last level, and each 60 more count again
  Collect("UIPassCollect", "collectButton");
  game.Tap("BuyBtn_gold");
  game.Until("UIHalloweenPassBuy");
  game.Wait(1);
  game.Tap("UIHalloweenPassBuy/BuyBtn_gold");
  game.Until("UIAward", 30);
  game.Wait(1);
  game.Tap("BtnCollect");
  // His first purchase has more consequences.
  game.Until([] {
    for (const char* const other : {"UIVipLvUp", "UITreasureFirstGet"})
      if (const Ref<UIPanel> panel = LayerManager::FindPanel(other)) panel->CloseSelf();
    return bool(LayerManager::FindPanel("UIHalloweenPassBuyCollect"));
  });
  game.Wait(1);
  game.Tap("check");
  game.Gone("UIHalloweenPassBuyCollect");
  CloseVipNews();
  EXPECT_EQ(Pass().lv, 31);
  std::int64_t gifts = 2 * kEndless;
  for (int level = 1; level <= 30; ++level)
    if (level % 3 != 0 && level % 5 != 0) gifts += level * kGold;
  const std::int64_t before = Coins();
  Collect("UIPassCollect", "collectButton");
  EXPECT_EQ(Coins(), before + gifts);
  EXPECT_EQ(Pass().lv, 30);
  EXPECT_FALSE(game.Find("CollectBtn").Get<Button>()->Interactable());
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Holiday, SpinsBringPointsAndMarbles) {
  Player::newcomer.level = 10;
  EnterAMachine("holiday 1\n");
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\nnothing\nnothing\nnothing\nnothing\nnothing\n");
  for (int i = 0; i < 6; ++i) {
    game.Tap("ButtonSpin");
    game.Wait(5);
  }
  EXPECT_GT(Pass().exp, 0);
  EXPECT_EQ(
      GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(Define::C_Common::GoodsID::HalloweenSliverMarble),
      1);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace
