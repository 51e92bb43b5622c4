// Each countdown on a page ends at the right time.

#include "api/activities.h"
#include "api/game_app.h"
#include "api/gifts.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "api/server_clock.h"
#include "base/time_units.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/panel_ids.h"
#include "features/missions/mission_panels.h"
#include "features/missions/panel_ids.h"
#include "features/quest/panel_ids.h"
#include "features/welcome/panel_ids.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "ui/panels/layer_manager.h"

namespace {

using namespace Define::C_Layer;

struct Countdowns : GameFixture {
  // Returns the server's time in `hours` hours and almost half an hour. A countdown to this time shows a text such as
  // "05:29:41".
  static std::int64_t In(int hours) {
    constexpr int kAlmost = 29 * 60 + 55;
    return GameApp::Interface().GetSystem<IServerClock>()->GetServerTime() + hours * kHourSeconds + kAlmost;
  }
};

TEST_F(Countdowns, EachRunsToTheEndOfItsFeature) {
  enum Hours { kReveal = 3, kQuest = 5, kAlbum = 7, kMissions = 9, kWelcome = 11, kLegend = 13 };
  Player::newcomer.level = 20;
  LogIn("journey\nactivity 16\nwelcome day 1\ncases 4 1\n");
  game.Until("Mission", 60);
  game.Wait(3);
  GameApp& our = GameApp::Interface();
  const struct {
    Hours end;
    int panel;
    std::string name, clock;
  } rows[] = {{kQuest, LayerID::UIQuestChapter, "UIQuestChapter", "TimeText"},
              {kQuest, LayerID::UIQuestPassInfo, "UIQuestPassInfo", "TimeText"},
              {kQuest, LayerID::UIQuestRank, "UIQuestRank", "TimeTv"},
              {kAlbum, LayerID::UIQuestCollectMain, "UIQuestCollectMain", "lLeftTime"},
              {kAlbum, LayerID::UIQuestWildSelect, "UIQuestWildSelect", "lLeftTime"},
              {kMissions, LayerID::UIMissionFramework, "UIMissionFramework", "countdownText"},
              {kLegend, LayerID::UIMissionLegendPop, "UIMissionLegendPop", "time"},
              {kWelcome, LayerID::UINewTask, "UINewTask", "TimeText"},
              {kReveal, LayerID::UILimitGift, "UILimitGift", "lTime"}};
  for (const auto& [end, panel, name, clock] : rows) {
    const auto cfg = our.GetModel<IPlatConfig>()->PlatCfg();
    const auto user = our.GetModel<IPlatModel>()->UserInfo();
    cfg->newIslandPassInfo->cfg->endTime = std::int32_t(In(kQuest));
    cfg->islandShowCfg->endTime = In(kAlbum) * 1000;
    cfg->passInfo->cfg->endTime = std::int32_t(In(kMissions));
    user->userNewbieTaskInfo->endTime = In(kWelcome) * 1000;
    our.GetSystem<ICLevelSystem>()->SetCLevelInfo(
        CLevel::Legend, PlatEvent::ActiveData{.type = int(CLevel::Legend), .endTime = std::int32_t(In(kLegend))});
    PlatEvent::Rsp_GetLimitedTimePack reveal{.deadLine = In(kReveal) * 1000};
    reveal.ltPack.push_back(
        PlatEvent::LimitedTimePack{.gear = *GiftProducts::Of(ItemSceneID::LimitGift).front()->showType});
    GiftModel::Instance().LimitGiftInfo = std::move(reveal);
    if (panel == LayerID::UIMissionFramework)
      LayerManager::OpenPanel(panel, UIMissionFrameworkData{.type = PointMissionID::None});
    else
      LayerManager::OpenPanel(panel);
    game.Until(name + "/" + clock);
    game.Wait(1);
    const std::string hours = end < 10 ? "0" + std::to_string(end) : std::to_string(end);
    EXPECT_THAT(game.Text(name + "/" + clock), testing::HasSubstr(hours + ":29:5")) << name;
    LayerManager::FindPanel(name)->CloseSelf();
    game.Gone(name);
  }
}

}  // namespace
