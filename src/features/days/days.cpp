#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "features/days/active_system.h"
#include "features/days/messages.h"
#include "features/days/panel_ids.h"
#include "features/days/signed_system.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UISigned_Award, PanelOf<class UISigned_Award>},
    {LayerID::UISigned_New, PanelOf<class UISigned_New>},
    {LayerID::UISigned_Normal, PanelOf<class UISigned_Normal>},
};

static constexpr PopUp kPopUps[] = {
    {0, LayerID::UISigned_New, ShowBySystem<ISignedSystem, &SignedSystem::ShowNew>},
    {1, LayerID::UISigned_Normal, ShowBySystem<ISignedSystem, &SignedSystem::ShowNormal>},
};

namespace Days {

void Add(FeatureRegistry& registry) {
  registry.System<ISignedSystem, SignedSystem>();
  registry.System<IActiveSystem, ActiveSystem>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(DaysAnswers());
  registry.Button(
      {.id = LobbyButton::Id::Sign, .name = "Login Bonus", .gate = LobbyButton::Gate::Open, .open = [](const Node*) {
         GameApp::Interface().GetSystem<ISignedSystem>()->OpenSignedPanel(true);
       }});
}

}  // namespace Days
