#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/pop_scene.h"
#include "api/storage_keys.h"
#include "engine/templates.h"
#include "features/holiday/halloween_system.h"
#include "features/holiday/messages.h"
#include "features/holiday/panel_ids.h"
#include "features/holiday/tool_halloween.h"
#include "features/holiday/ui_halloween_lobby_entry.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/daily_sale.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIHalloweenMain, PanelOf<class UIHalloweenMain>},
    {LayerID::UIHalloweenPassBuy, PanelOf<class UIHalloweenPassBuy>},
    {LayerID::UIHalloweenPassBuyCollect, PanelOf<class UIHalloweenPassBuyCollect>},
    {LayerID::UIHalloweenPassInfo, PanelOf<class UIHalloweenPassInfo>},
    {LayerID::UIHalloweenPromotePig, PanelOf<class UIHalloweenPromotePig>},
    {LayerID::UIHalloweenPromoteShop, PanelOf<class UIHalloweenPromoteShop>},
    {LayerID::UIHalloweenRank, PanelOf<class UIHalloweenRank>},
};

static constexpr PopUp kPopUps[] = {
    {54, LayerID::UIHalloweenMain, ShowBySystem<IHalloweenSystem, &HalloweenSystem::ShowMain>},
    {56, LayerID::UIHalloweenPromoteShop,
     [](PopScene at) {
       return at == PopScene::Login && ShowDailySale(CLevel::HalloweenPromoteShop, Define::S_UIThemeUser::UIShopSalePop,
                                                     LayerID::UIHalloweenPromoteShop);
     }},
    {57, LayerID::UIHalloweenPromotePig,
     [](PopScene at) {
       return at == PopScene::Login && ShowDailySale(CLevel::HalloweenPromotePig, Define::S_UIThemeUser::UIPiggySalePop,
                                                     LayerID::UIHalloweenPromotePig);
     }},
};

namespace Holiday {

void Add(FeatureRegistry& registry) {
  registry.System<IHalloweenSystem, HalloweenSystem>();
  registry.Model<HalloweenModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(HolidayAnswers());
  registry.Button({.id = LobbyButton::Id::Halloween,
                   .name = "Halloween",
                   .badgeCount = [] { return HalloweenSystem::Instance().Unclaimed(); },
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UIHalloweenMain); },
                   .isShown = [] { return GameApp::Interface().GetSystem<IHalloweenSystem>()->CheckIsShow(); }});
  registry.Tool<ToolHalloween>({.id = LobbyButton::Id::Halloween, .name = "ToolHalloween", .place = 4});
  Templates::Add<UIHalloweenLobbyEntry>("UIHalloweenLobbyEntry");
}

}  // namespace Holiday
