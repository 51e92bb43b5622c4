#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/slot.h"
#include "engine/templates.h"
#include "features/machine_pass/messages.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "features/machine_pass/panel_ids.h"
#include "features/machine_pass/tool_new_slots.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UINewSlotsPass, PanelOf<class UINewSlotsPass>},
    {LayerID::UINewSlotsPassBuy, PanelOf<class UINewSlotsPassBuy>},
    {LayerID::UINewSlotsPassCollect, PanelOf<class UINewSlotsPassCollect>},
    {LayerID::UISawPuzzle, PanelOf<class UISawPuzzle>},
    {LayerID::UISawPuzzleRule, PanelOf<class UISawPuzzleRule>},
};

// The number under which the lobby lists the current machine. Passes use the same number.
static int Pass() {
  constexpr int kLobbyOffset = 900;
  return GameApp::Interface().GetModel<ISlotGameModel>()->SceneID + kLobbyOffset;
}
static NewSlotsPassSystem& Passes() {
  return static_cast<NewSlotsPassSystem&>(*GameApp::Interface().GetSystem<INewSlotsPassSystem>());
}

namespace Machine_pass {

void Add(FeatureRegistry& registry) {
  registry.System<INewSlotsPassSystem, NewSlotsPassSystem>();
  registry.Model<NewSlotsPassModel>();
  registry.Panels(kPanels);
  registry.Handlers(MachinePassAnswers());
  registry.Tool<ToolNewSlots>({.id = LobbyButton::Id::NewSlots,
                               .name = "ToolNewSlots",
                               .place = 2,
                               .badgeCount = [] { return Passes().Waiting(); },
                               .gate = LobbyButton::Gate::Checked,
                               .open = [] { Passes().OpenNewSlotsPass(Pass()); },
                               .isThere = [] { return Passes().IsNewSlotsTheme(Pass()); }});
  Templates::Add<ToolNewSlotsTips>("ToolNewSlotsTips");
}

}  // namespace Machine_pass
