#include "api/guide.h"
#include "features/road/messages.h"
#include "features/road/panel_ids.h"
#include "features/road/rookie_road.h"
#include "features/road/ui_rookie_tool.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIRookieRoad, PanelOf<class UIRookieRoad>},
    {LayerID::UIRookieUnLock, PanelOf<class UIRookieUnLock>},
};

static constexpr PopUp kPopUps[] = {
    {26, LayerID::UIRookieRoad, ShowBySystem<IRookieRoadSystem, &RookieRoadSystem::ShowOpened>},
};

namespace Road {

void Add(FeatureRegistry& registry) {
  registry.System<IRookieRoadSystem, RookieRoadSystem>();
  registry.Model<RookieModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(RoadAnswers());
  registry.Tool<UIRookieTool>({.id = kRookieTool,
                               .name = "UIRookieTool",
                               .place = 1,
                               .open = [] { LayerManager::OpenPanel(LayerID::UIRookieRoad); },
                               .isThere = Always});
}

}  // namespace Road
