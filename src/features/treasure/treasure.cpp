#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/treasure/tool_treasure.h"
#include "features/treasure/treasure_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UITreasureFail, PanelOf<class UITreasureRewardFail>},
    {LayerID::UITreasureFirstGet, PanelOf<class UITreasureFirstGet>},
    {LayerID::UITreasureGift, PanelOf<class UITreasureGift>},
    {LayerID::UITreasureMain, PanelOf<class UITreasureMain>},
    {LayerID::UITreasureMainGuide, PanelOf<class UITreasureMainGuide>},
    {LayerID::UITreasureOpen, PanelOf<class UITreasureOpen>},
    {LayerID::UITreasureOpenDay, PanelOf<class UITreasureOpenDay>},
    {LayerID::UITreasureRule, PanelOf<class UICommonRule>},
    {LayerID::UITreasureState, PanelOf<class UITreasureState>},
    {LayerID::UITreasureSuc, PanelOf<class UITreasureRewardSuc>},
    {LayerID::UITreasureTip, PanelOf<class UITreasureTip>},
};

namespace Treasure {

void Add(Feature& feature) {
  feature.System<ITreasureSystem, TreasureSystem>();
  feature.Model<ITreasureModel, TreasureModel>();
  feature.Panels(kPanels);
  Templates::Add<ToolTreasure>("ToolTreasure");
  Templates::Add<TreasureTips>("TreasureTips");
}

}  // namespace Treasure
