#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/hunts/extra_bet_system.h"
#include "features/hunts/hunt_tips.h"
#include "features/hunts/hunt_tool.h"
#include "features/hunts/win_shows.h"
#include "features/hunts/world_hunt_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIThreeDExtraBetBossComing, PanelOf<class UIThreeDExtraBetBossComing>},
    {LayerID::UIThreeDExtraBetBossPop, PanelOf<class UIThreeDExtraBetBossPop>},
    {LayerID::UIThreeDExtraBetNormalPop, PanelOf<class UIThreeDExtraBetNormalPop>},
    {LayerID::UIThreeDExtraBetPop, PanelOf<class UIThreeDExtraBetPop>},
    {LayerID::UIThreeDExtraBetSlot, PanelOf<class UIThreeDExtraBetSlot>},
    {LayerID::UIThreeDExtraBetThemeTip, PanelOf<class UIThreeDExtraBetThemeTip>},
    {LayerID::UIThreeDRank, PanelOf<class UIThreeDRank>},
    {LayerID::UIThreeDRankInfo, PanelOf<class UIThreeDRankInfo>},
    {LayerID::UIWorldHuntLuckyTip, PanelOf<class UIWorldHuntLuckyTip>},
    {LayerID::UIWorldHuntMain, PanelOf<class UIWorldHuntMain>},
    {LayerID::UIWorldHuntMainGuide, PanelOf<class UIWorldHuntMainGuide>},
    {LayerID::UIWorldHuntOpen, PanelOf<class UIWorldHuntOpen>},
    {LayerID::UIWorldHuntThemeTip, PanelOf<class UIWorldHuntThemeTip>},
};

namespace Hunts {

void Add(Feature& feature) {
  feature.System<IWorldHuntSystem, WorldHuntSystem>();
  feature.Model<IWorldHuntModel, WorldHuntModel>();
  feature.System<IThreeDExtraBetSystem, ThreeDExtraBetSystem>();
  feature.Model<IThreeDExtraBetModel, ThreeDExtraBetModel>();
  feature.Panels(kPanels);
  AddWinShows();
  Templates::Add<ToolWorldHunt>("ToolWorldHunt");
  Templates::Add<ToolThreeDExtraBet>("ToolThreeDExtraBet");
  Templates::Add<WorldHuntTips>("WorldHuntTips");
  Templates::Add<HuntBetTip>("ToolBetChangeTip");
  Templates::Add<HuntBetTip>("UIThreeDExtraBetTip");
}

}  // namespace Hunts
