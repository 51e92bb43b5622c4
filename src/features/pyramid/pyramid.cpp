#include "api/activities.h"
#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "api/panels/sales.h"
#include "api/passes.h"
#include "api/report.h"
#include "app/lobby/ui_lobby_button.h"
#include "features/pyramid/messages.h"
#include "features/pyramid/pyramid_pass.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/time_left_update.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIPyramidMain, PanelOf<class UIPyramidMain>},
};

// Shows the pyramid's gifts to players who have left the machine before the gifts arrived.
class PyramidGifts : public AbstractSystem {
  void OnInit() override {
    Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
      if (event.Msg->type == int(CPassInfo::Pyramid) && event.Msg->rewards)
        UnseenRewards::Show(PyramidPass::kRewardTitle, event.Msg->rewards, *this).Detach();
    });
  }
};

namespace Pyramid {

void Add(FeatureRegistry& registry) {
  registry.System<PyramidGifts, PyramidGifts>();
  registry.Panels(kPanels);
  registry.Handlers(PyramidAnswers());
  registry.Button(
      {.id = LobbyButton::Id::Pyramid,
       .name = "Pyramid",
       .open =
           [](const Node*) {
             GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(
                 Define::C_Report::ClickAction::HallPyramid);
             LayerManager::OpenPanel(LayerID::UIPyramidMain);
           },
       .isShown = [] { return GameApp::Interface().GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel::Pyramid); },
       .decorate = [](UILobbyButton& button) {  // once the pyramid is over, its button disappears
         const std::int64_t end = GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::Pyramid);
         button.node->GetOrAdd<TimeLeftUpdate>()->InitData(end, {}, [&button] { button.node->SetActive(false); });
       }});
  AddPyramidLabel();
}

}  // namespace Pyramid
