#include "api/panel_ids.h"
#include "features/lounge/lounge_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UILoungeExpire, PanelOf<class UILoungeExpire>},
    {LayerID::UILoungeFull, PanelOf<class UILoungeFull>},
    {LayerID::UILoungeGetPoint, PanelOf<class UILoungeGetPoint>},
    {LayerID::UILoungeInfoPop, PanelOf<class UICommonRule>},
    {LayerID::UILoungeMain, PanelOf<class UILoungeMain>},
    {LayerID::UILoungeSelect, PanelOf<class UILoungeSelect>},
};

namespace Lounge {

void Add(Feature& feature) {
  feature.System<ILoungeSystem, LoungeSystem>();
  feature.Model<ILoungeModel, LoungeModel>();
  feature.Panels(kPanels);
}

}  // namespace Lounge
