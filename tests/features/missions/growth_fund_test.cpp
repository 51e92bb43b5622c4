#include "api/game_app.h"
#include "api/machine.h"
#include "api/user.h"
#include "engine/folders.h"
#include "features/missions/panel_ids.h"
#include "game_fixture.h"
#include "gateway/players.h"
#include "ui/panels/layer_manager.h"

namespace {

struct GrowthFund : WholeGame {
  void TakeAward() {
    game.Until("UIAward");
    game.Wait(1);
    game.Tap("BtnCollect");
    game.Gone("UIAward");
    game.Wait(1);
  }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
};

// 25 is its second level.
TEST_F(GrowthFund, PaysForReachedLevelsAndWhoBuysItLaterMissesNothing) {
  Player::newcomer.level = 25;
  LogIn();
  game.Until("Mission", 60);
  game.Wait(3);
  std::int64_t before = Coins();
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIGrowthFundMain);
  game.Until("UIGrowthFundPassCollect");
  game.Wait(1);
  game.Tap("UIGrowthFundPassCollect/collectButton");
  game.Gone("UIGrowthFundPassCollect");  // coins alone fly from there
  EXPECT_EQ(Coins(), before + (1 + 2) * 100'000);

  game.Tap("level1/left/cell0");  // of the fund, which isn't his yet
  game.Wait(3);
  EXPECT_TRUE(game.Sees("UIGrowthFundMain/BuyBtn"));

  game.Tap("UIGrowthFundMain/BuyBtn");
  TakeAward();
  game.Until([] {  // a key of the week comes with it
    if (const Ref<UIPanel> key = LayerManager::FindPanel("UITreasureFirstGet")) key->CloseSelf();
    return bool(LayerManager::FindPanel("UIGrowthFundPassBuyCollect"));
  });
  game.Wait(1);
  game.Tap("check");
  CloseVipNews();
  game.Until("UIGrowthFundPassCollectPlus");
  game.Wait(1);
  before = Coins();
  game.Tap("UIGrowthFundPassCollectPlus/collect");
  game.Gone("UIGrowthFundPassCollectPlus");
  constexpr std::int64_t kTimes = 6;  // at his level
  EXPECT_EQ(Coins(), before + kTimes * (1 + 2) * 1'000'000);
  EXPECT_FALSE(game.Sees("UIGrowthFundMain/BuyBtn"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(GrowthFund, ComesByItselfWhenALevelOfItIsReached) {
  Player::newcomer.level = 24, Player::newcomer.points = Players::NeedExp(24) - 1;
  EnterAMachine("knows the game\n");  // else he is led to his first island
  game.Tap("ButtonSpin");
  game.Wait(15);
  EXPECT_FALSE(game.Sees("UIGrowthFundMain")) << "while he plays";
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("UIGrowthFundMain", 40);
}

}  // namespace
