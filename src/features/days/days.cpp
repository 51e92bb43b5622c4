#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "features/days/active_system.h"
#include "features/days/messages.h"
#include "features/days/panel_ids.h"
#include "features/days/signed_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UISigned_Award, PanelOf<class UISigned_Award>},
    {LayerID::UISigned_New, PanelOf<class UISigned_New>},
    {LayerID::UISigned_Normal, PanelOf<class UISigned_Normal>},
};

static constexpr PopUp kPopUps[] = {
    {0, LayerID::UISigned_New, AskedOf<ISignedSystem, &SignedSystem::ShowNew>},
    {1, LayerID::UISigned_Normal, AskedOf<ISignedSystem, &SignedSystem::ShowNormal>},
};

namespace Days {

void Add(Feature& feature) {
  feature.System<ISignedSystem, SignedSystem>();
  feature.System<IActiveSystem, ActiveSystem>();
  feature.Panels(kPanels);
  feature.PopUps(kPopUps);
  feature.Answers(DaysAnswers());
  feature.Button(
      {.id = LobbyButton::Id::Sign, .name = "Login Bonus", .gate = LobbyButton::Gate::Open, .open = [](const Node*) {
         GameApp::Interface().GetSystem<ISignedSystem>()->OpenSignedPanel(true);
       }});
}

}  // namespace Days
