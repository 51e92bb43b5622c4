#include "api/game_app.h"
#include "api/lobby.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/templates.h"
#include "features/missions/messages.h"
#include "features/missions/mission_counts.h"
#include "features/missions/mission_system.h"
#include "features/missions/panel_ids.h"
#include "features/missions/tool_growth_fund.h"
#include "features/missions/tool_mission.h"
#include "features/missions/ui_daily_mission.h"
#include "features/missions/ui_pass.h"
#include "features/missions/ui_weekly_mission.h"
#include "protocol/PlatData/config.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/daily_sale.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIGrowthFundMain, PanelOf<class UIGrowthFundMain>},
    {LayerID::UIGrowthFundPassBuyCollect, PanelOf<class UIGrowthFundPassBuyCollect>},
    {LayerID::UIGrowthFundPassCollect, PanelOf<class UIGrowthFundPassCollect>},
    {LayerID::UIGrowthFundPassCollectPlus, PanelOf<class UIGrowthFundPassCollectPlus>},
    {LayerID::UIMissionAward, PanelOf<class UIMissionAward>},
    {LayerID::UIMissionCollectGuide, PanelOf<class UIMissionCollectGuide>},
    {LayerID::UIMissionDailyGuide, PanelOf<class UIMissionDailyGuide>},
    {LayerID::UIMissionEntryGuide, PanelOf<class UIMissionEntryGuide>},
    {LayerID::UIMissionFrameGuide, PanelOf<class UIMissionFrameGuide>},
    {LayerID::UIMissionFramework, PanelOf<class UIMissionFramework>},
    {LayerID::UIMissionLegendPop, PanelOf<class UIMissionLegendPop>},
    {LayerID::UIMissionNotice, PanelOf<class UIMissionNotice>},
    {LayerID::UIMissionWeeklyGuide, PanelOf<class UIMissionWeeklyGuide>},
    {LayerID::UIPassBuyLevel, PanelOf<class UIPassBuyLevel>},
    {LayerID::UIPassBuyLevelOne, PanelOf<class UIPassBuyLevelOne>},
    {LayerID::UIPassBuyPlus, PanelOf<class UIPassBuyPlus>},
    {LayerID::UIPassBuyPlusCollect, PanelOf<class UIPassBuyPlusCollect>},
    {LayerID::UIPassCollect, PanelOf<class UIPassCollect>},
    {LayerID::UIPassCollectPlus, PanelOf<class UIPassCollectPlus>},
    {LayerID::UIPassLevelUp, PanelOf<class UIPassLevelUp>},
};

// --- The growth fund's button ---

static int FundLevel() {
  const auto growUpFundCfg = GameApp::Interface().GetModel<IPlatConfig>()->Section<PlatEvent::GrowUpFundCfg>();
  return growUpFundCfg ? *growUpFundCfg->lockLv : -1;
}
static void ShowFundTime(UILobbyButton& button) {
  const auto growUpInfo = button.GetModel<IPlatModel>()->Section<PlatEvent::UserGrowUpInfo>();
  const Ref<ILobbyModel> lobby = button.GetModel<ILobbyModel>();
  if (growUpInfo && lobby->IsShowGrowthFund())
    button.CountDown(growUpInfo->deadStatus / 1000, [lobby] { lobby->IsShowGrowthFund(false); });
}

static constexpr PopUp kPopUps[] = {
    {25, LayerID::UIGrowthFundMain, ShowBySystem<IMissionSystem, &MissionSystem::ShowFund>},
    {43, LayerID::UIMissionNotice, ShowBySystem<IMissionSystem, &MissionSystem::ShowNotice>},
    {44, LayerID::UIMissionLegendPop, ShowBySystem<IMissionSystem, &MissionSystem::ShowLegend>},
};

namespace Missions {

void Add(FeatureRegistry& registry) {
  registry.System<IMissionSystem, MissionSystem>();
  registry.Model<IMissionModel, MissionModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(MissionsAnswers());
  registry.Button(
      {.id = LobbyButton::Id::Mission, .name = "Mission", .badgeCount = WaitingMissions, .open = [](const Node*) {
         GameApp::Interface().GetSystem<IMissionSystem>()->OpenMission(PointMissionID::Daily);
       }});
  registry.Button({.id = LobbyButton::Id::GrowthFund,
                   .name = "Growth Fund",
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UIGrowthFundMain); },
                   .isShown = [] { return GameApp::Interface().GetModel<ILobbyModel>()->IsShowGrowthFund(); },
                   .level = FundLevel,
                   .decorate = ShowFundTime});
  Templates::Add<MissionTips>("MissionTips");
  registry.Tool<ToolGrowthFund>({.id = LobbyButton::Id::GrowthFund, .name = "ToolGrowthFund", .place = 10});
  registry.Tool<ToolMission>({.id = LobbyButton::Id::Mission, .name = "ToolMission", .place = 3});
  Templates::Add<UIDailyMission>("UIDailyMission");
  Templates::Add<UIPass>("UIPass");
  Templates::Add<UIWeeklyMission>("UIWeeklyMission");
}

}  // namespace Missions
