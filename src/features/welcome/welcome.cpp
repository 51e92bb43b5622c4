#include "api/lobby_modules.h"
#include "api/plat.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/templates.h"
#include "features/welcome/messages.h"
#include "features/welcome/new_task_system.h"
#include "features/welcome/panel_ids.h"
#include "features/welcome/tool_new_task.h"
#include "protocol/PlatData/welcome.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {{LayerID::UINewTask, PanelOf<class UINewTask>},
                                       {LayerID::UINewTaskAward, PanelOf<class UINewTaskAward>}};

static void ShowTimeLeft(UILobbyButton& button) {
  const auto newbieTaskInfo = button.GetModel<IPlatModel>()->Section<PlatEvent::NewbieTaskInfo>();
  if (newbieTaskInfo)
    button.CountDown(newbieTaskInfo->endTime / 1000,
                     [] { GameApp::Interface().GetModel<NewTaskModel>()->IsShowNewTask(false); });
}

static constexpr PopUp kPopUps[] = {
    {38, LayerID::UINewTask, ShowBySystem<INewTaskSystem, &NewTaskSystem::ShowRewards>},
};

namespace Welcome {

void Add(FeatureRegistry& registry) {
  registry.System<INewTaskSystem, NewTaskSystem>();
  registry.Model<NewTaskModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(WelcomeAnswers());
  registry.Button({.id = LobbyButton::Id::NewTask,
                   .name = "Welcome Week",
                   .badgeCount = [] { return NewTaskSystem::Instance().GetAllCollectNum(); },
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UINewTask); },
                   .isShown = [] { return GameApp::Interface().GetModel<NewTaskModel>()->IsShowNewTask(); },
                   .decorate = ShowTimeLeft});
  registry.Tool<ToolNewTask>({.id = LobbyButton::Id::NewTask, .name = "ToolNewTask", .place = 5});
  Templates::Add<ToolNewTaskTip>("ToolNewTaskTip");
}

}  // namespace Welcome
