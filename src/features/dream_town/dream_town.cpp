#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "engine/templates.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dearm_rank.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/dream_star.h"
#include "features/dream_town/messages.h"
#include "features/dream_town/panel_ids.h"
#include "features/dream_town/tool_build_dream.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIBuildDreamCollect, PanelOf<class UIBuildDreamCollect>},
    {LayerID::UIBuildDreamEndTip, PanelOf<class UIBuildDreamEndTip>},
    {LayerID::UIBuildDreamExhibition, PanelOf<class UIBuildDreamExhibition>},
    {LayerID::UIBuildDreamExhibitionDetail, PanelOf<class UIBuildDreamExhibitionDetail>},
    {LayerID::UIBuildDreamExhibitionPreview, PanelOf<class UIBuildDreamExhibitionPreview>},
    {LayerID::UIBuildDreamGuide1, PanelOf<struct UIBuildDreamGuide1>},
    {LayerID::UIBuildDreamGuide2, PanelOf<class UIBuildDreamGuide2>},
    {LayerID::UIBuildDreamGuide3, PanelOf<struct UIBuildDreamGuide3>},
    {LayerID::UIBuildDreamIdleAward, PanelOf<class UIBuildDreamIdleAward>},
    {LayerID::UIBuildDreamMain, PanelOf<class UIBuildDreamMain>},
    {LayerID::UIBuildDreamMap, PanelOf<class UIBuildDreamMap>},
    {LayerID::UIBuildDreamOpenBox1, PanelOf<class UIBuildDreamOpenBox1>},
    {LayerID::UIBuildDreamOpenBox2, PanelOf<class UIBuildDreamOpenBox2>},
    {LayerID::UIBuildDreamOpenBox3, PanelOf<class UIBuildDreamOpenBox3>},
    {LayerID::UIBuildDreamOpenBox4, PanelOf<class UIBuildDreamOpenBox4>},
    {LayerID::UIBuildDreamPop, PanelOf<class UIBuildDreamPop>},
    {LayerID::UIBuildDreamRandomBox, PanelOf<class UIBuildDreamRandomBox>},
    {LayerID::UIBuildDreamRank, PanelOf<class UIBuildDreamRank>},
    {LayerID::UIBuildDreamRulePop, PanelOf<class UIBuildDreamRulePop>},
    {LayerID::UIBuildDreamWildSelect, PanelOf<class UIBuildDreamWildSelect>},
};

void AddDreamButton(FeatureRegistry& registry);

static constexpr PopUp kPopUps[] = {
    {46, LayerID::UIBuildDreamPop, ShowBySystem<IBuildDreamSystem, &BuildDreamSystem::ShowPop>},
};

namespace Dream_town {

void Add(FeatureRegistry& registry) {
  registry.System<IBuildDreamSystem, BuildDreamSystem>();
  registry.Model<BuildDreamModel>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  registry.Handlers(DreamTownAnswers());
  AddDreamButton(registry);
  AddDreamArt();
  Templates::Add<BuildDreamTips>("BuildDreamTips");
  registry.Tool<ToolBuildDream>({.id = LobbyButton::Id::BuildDream, .name = "ToolBuildDream", .place = 17});
  Templates::Add<UIBuildDreamStar>("UIBuildDreamStar");
}

}  // namespace Dream_town
