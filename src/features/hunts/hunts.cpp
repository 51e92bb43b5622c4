#include "api/constants.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "engine/templates.h"
#include "features/hunts/extra_bet_system.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/hunt_tips.h"
#include "features/hunts/hunt_tool.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "features/hunts/win_shows.h"
#include "features/hunts/world_hunt_system.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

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

using Define::C_Common::EnumCollectSys;

template <EnumCollectSys hunt>
static int LevelOf() {
  return GameApp::Interface().GetModel<IPlatModel>()->GetCollectSys(int(hunt))->unlockLv;
}

static constexpr PopUp kPopUps[] = {
    {23, LayerID::UIThreeDExtraBetPop, ShowBySystem<IThreeDExtraBetSystem, &ThreeDExtraBetSystem::ShowInvitation>},
    {27, LayerID::UIWorldHuntThemeTip,
     [](PopScene at) {
       return HuntOffers::IsDue(EnumCollectSys::WorldHunt, at) &&
              GameApp::Interface().GetSystem<IWorldHuntSystem>()->ShowEnterThemeTip();
     }},
    {28, LayerID::UIThreeDExtraBetThemeTip,
     [](PopScene at) {
       return HuntOffers::IsDue(EnumCollectSys::ThreeDExtraBet, at) &&
              GameApp::Interface().GetSystem<IThreeDExtraBetSystem>()->ShowEnterThemeTip();
     }},
    {33, LayerID::UIWorldHuntMain,
     [](PopScene at) {
       return at == PopScene::SpinFinish && GameApp::Interface().GetSystem<IWorldHuntSystem>()->ShowMainWhenFull();
     }},
};

static ThreeDExtraBetSystem& ExtraBet() {
  return static_cast<ThreeDExtraBetSystem&>(*GameApp::Interface().GetSystem<IThreeDExtraBetSystem>());
}
static void OpenExtraBet() { LayerManager::OpenPanel(LayerID::UIThreeDExtraBetSlot); }

namespace Hunts {

void Add(FeatureRegistry& registry) {
  registry.System<IWorldHuntSystem, WorldHuntSystem>();
  registry.Model<IWorldHuntModel, WorldHuntModel>();
  registry.System<IThreeDExtraBetSystem, ThreeDExtraBetSystem>();
  registry.Model<IThreeDExtraBetModel, ThreeDExtraBetModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(HuntsAnswers());
  registry.Button({.id = LobbyButton::Id::ThreeDExtraBet,
                   .news = [] { return ExtraBet().Season(); },
                   .open = [](const Node*) { OpenExtraBet(); },
                   .level = LevelOf<EnumCollectSys::ThreeDExtraBet>});
  registry.Button({.id = LobbyButton::Id::WorldHunt, .level = LevelOf<EnumCollectSys::WorldHunt>, .isLocked = [] {
                     return GameApp::Interface().GetSystem<IPlatSystem>()->GetCollectSysIsLock(
                         int(EnumCollectSys::WorldHunt));
                   }});
  AddWinShows();
  registry.Tool<ToolWorldHunt>({.id = LobbyButton::Id::WorldHunt,
                                .name = "ToolWorldHunt",
                                .place = 8,
                                .badgeCount = WorldHuntSystem::Openings,
                                .gate = LobbyButton::Gate::Checked,
                                .open = [] { LayerManager::OpenPanel(LayerID::UIWorldHuntMain); },
                                .isThere = Always});
  registry.Tool<ToolThreeDExtraBet>({.id = LobbyButton::Id::ThreeDExtraBet,
                                     .name = "ToolThreeDExtraBet",
                                     .place = 9,
                                     .gate = LobbyButton::Gate::Checked,
                                     .open = OpenExtraBet,
                                     .isThere = Always});
  Templates::Add<WorldHuntTips>("WorldHuntTips");
  Templates::Add<HuntBetTip>("ToolBetChangeTip");
  Templates::Add<HuntBetTip>("UIThreeDExtraBetTip");
}

}  // namespace Hunts
