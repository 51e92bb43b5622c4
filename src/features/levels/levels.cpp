#include "api/panel_ids.h"
#include "features/levels/level_system.h"
#include "features/levels/messages.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UILvlInfo, PanelOf<class UILvlInfo>},
    {LayerID::UILvlUp, PanelOf<class UILvlUp>},
    {LayerID::UINewSprintLevel, PanelOf<class UINewSprintLevel>},
    {LayerID::UINewSprintLevelFinalReward, PanelOf<class UINewSprintLevelFinalReward>},
    {LayerID::UINewSprintLevelInit, PanelOf<class UINewSprintLevelInit>},
    {LayerID::UINewSprintLevelReward, PanelOf<class UINewSprintLevelReward>},
    {LayerID::UINewSprintLevelRule, PanelOf<class UINewSprintLevelRule>},
    {LayerID::UISprintLevel, PanelOf<class UISprintLevel>},
    {LayerID::UISprintLevelFinalReward, PanelOf<class UISprintLevelFinalReward>},
    {LayerID::UISprintLevelInit, PanelOf<class UISprintLevelInit>},
    {LayerID::UISprintLevelReward, PanelOf<class UISprintLevelReward>},
    {LayerID::UISprintLevelRule, PanelOf<class UISprintLevelRule>},
};

namespace Levels {

void Add(Feature& feature) {
  feature.System<ILevelSystem, LevelSystem>();
  feature.Panels(kPanels);
  feature.Answers(LevelsAnswers());
  AddLevelParts();
}

}  // namespace Levels
