#include "api/panel_ids.h"
#include "engine/templates.h"
#include "features/welcome/new_task_system.h"
#include "features/welcome/tool_new_task.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {{LayerID::UINewTask, PanelOf<class UINewTask>},
                                       {LayerID::UINewTaskAward, PanelOf<class UINewTaskAward>}};

namespace Welcome {

void Add(Feature& feature) {
  feature.System<INewTaskSystem, NewTaskSystem>();
  feature.Model<INewTaskModel, NewTaskModel>();
  feature.Panels(kPanels);
  Templates::Add<ToolNewTask>("ToolNewTask");
  Templates::Add<ToolNewTaskTip>("ToolNewTaskTip");
}

}  // namespace Welcome
