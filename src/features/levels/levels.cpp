#include "api/level.h"
#include "api/panels/features.h"
#include "api/pop_scene.h"
#include "features/levels/level_system.h"
#include "features/levels/messages.h"
#include "features/levels/panel_ids.h"
#include "features/levels/rush_data.h"
#include "protocol/PlatData/levels.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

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

// Shows the reward of a level rush, after the spin with which the player has reached the level.
static bool ShowRushReward(PopScene at) {
  const LevelSystem& levels = PlayerLevels();
  const auto notice = levels.newNotifyRushReward;
  return at == PopScene::SpinFinish && notice && levels.GetIsSprintLevelFirst(notice->first) &&
         LayerManager::OpenPanel(LayerID::UINewSprintLevel,
                                 UINewSprintLevelData{.bPlayAnim = true, .from = 2, .msg = notice});
}

static constexpr PopUp kPopUps[] = {
    {32, LayerID::UINewSprintLevel, ShowRushReward},
};

namespace Levels {

void Add(FeatureRegistry& registry) {
  registry.System<ILevelSystem, LevelSystem>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(LevelsAnswers());
  AddLevelParts();
}

}  // namespace Levels
