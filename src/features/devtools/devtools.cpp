#include "api/panels/game.h"
#include "features/devtools/panel_ids.h"
#include "features/devtools/test_system.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UITestLogin, PanelOf<class UITestLogin>},
    {LayerID::UITestPanel, PanelOf<class UITestPanel>},
    {LayerID::UITestServerLogin, PanelOf<class UITestServerLogin>},
};

namespace Devtools {

void Add(FeatureRegistry& registry) {
  registry.System<TestSystem>();
  registry.Model<ITestModel, TestModel>();
  registry.Panels(kPanels);
}

}  // namespace Devtools
