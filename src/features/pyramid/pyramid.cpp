#include "api/activities.h"
#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/panels/sales.h"
#include "api/report.h"
#include "features/pyramid/messages.h"
#include "features/pyramid/pyramid_pass.h"
#include "ui/feature.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIPyramidMain, PanelOf<class UIPyramidMain>},
};

namespace Pyramid {

void Add(Feature& feature) {
  feature.Panels(kPanels);
  feature.Answers(PyramidAnswers());
  feature.Button(
      {.id = LobbyButton::Id::Pyramid,
       .name = "Pyramid",
       .open =
           [](const Node*) {
             GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(
                 Define::C_Report::ClickAction::HallPyramid);
             LayerManager::OpenPanel(LayerID::UIPyramidMain);
           },
       .isShown = [] { return GameApp::Interface().GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel::Pyramid); }});
  AddPyramidLabel();
}

}  // namespace Pyramid
