#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/machine_pass/messages.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "features/machine_pass/tool_new_slots.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UINewSlotsPass, PanelOf<class UINewSlotsPass>},
    {LayerID::UINewSlotsPassBuy, PanelOf<class UINewSlotsPassBuy>},
    {LayerID::UINewSlotsPassCollect, PanelOf<class UINewSlotsPassCollect>},
    {LayerID::UISawPuzzle, PanelOf<class UISawPuzzle>},
    {LayerID::UISawPuzzleRule, PanelOf<class UISawPuzzleRule>},
};

namespace Machine_pass {

void Add(Feature& feature) {
  feature.System<INewSlotsPassSystem, NewSlotsPassSystem>();
  feature.Model<INewSlotsPassModel, NewSlotsPassModel>();
  feature.Panels(kPanels);
  feature.Answers(MachinePassAnswers());
  Templates::Add<ToolNewSlots>("ToolNewSlots");
  Templates::Add<ToolNewSlotsTips>("ToolNewSlotsTips");
}

}  // namespace Machine_pass
