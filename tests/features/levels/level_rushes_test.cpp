// Tests when the game shows the rewards of a level rush, an event that rewards new levels.

#include "api/plat.h"
#include "features/levels/level_system.h"
#include "features/levels/rush_data.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panel_fixture.h"

using namespace PlatEvent;

namespace {

struct Rushes : PanelFixture {};

TEST_F(Rushes, TheLastRewardLeadsToTheFinalOne) {
  Hear<NotiffyUpdateRewardInfo>([](const auto& e) { return std::to_string(*e.info->coin); });
  const Ref<IPlatModel> model = GameApp::Interface().GetModel<IPlatModel>();
  UserLevelRushInfo rush;
  rush.tasks = {LevelRushTask{.reachLevel = 5}, LevelRushTask{.reachLevel = 8}};
  model->SetPlatInfo(
      Rsp_GetPlatInfo{.cfg = PlatCommonCfg{}, .info = UserCommonInfo{.level = 4, .levelRushInfo = std::move(rush)}});
  for (const auto& [level, grand] : {std::pair(5, ""), std::pair(8, "100 ")}) {
    GameApp::Interface().SendEvent(RspNotifyRushRewardEvent{Rsp_NotifyRushReward{
        .reachLevel = level, .rewardInfo = RewardInfo{.coin = level}, .finishRewardInfo = RewardInfo{.coin = 100}}});
    EXPECT_EQ(TakeLog(), "") << "the level's own pop-up comes first";
    Run(1.8);
    EXPECT_EQ(TakeLog(), std::to_string(level) + " ");
    UIKit::ClosePanel("UISprintLevelReward");
    Run(0.1);
    EXPECT_EQ(TakeLog(), grand);
  }
}

TEST_F(Rushes, TheNewerRushWaitsForTheEndOfASpin) {
  GameApp::Interface().SendEvent(RspNewNotifyRushRewardEvent{Rsp_NewNotifyRushReward{.reachLevel = 5, .first = 0}});
  EXPECT_FALSE(PlayerLevels().newNotifyRushReward);
  GameApp::Interface().SendEvent(RspNewNotifyRushRewardEvent{Rsp_NewNotifyRushReward{.reachLevel = 8, .first = 1}});
  EXPECT_EQ(PlayerLevels().newNotifyRushReward->reachLevel, 8);
}

}  // namespace
