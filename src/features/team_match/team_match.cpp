#include "api/panels/features.h"
#include "features/team_match/messages.h"
#include "features/team_match/panel_ids.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIThemeGroupRankEnd, PanelOf<class UIThemeGroupRankEnd>},
    {LayerID::UIThemeGroupRankInfo, PanelOf<class UIThemeGroupRankInfo>},
};

void AddTeamMatchLabel();

namespace Team_match {

void Add(FeatureRegistry& registry) {
  registry.Panels(kPanels);
  registry.Handlers(TeamMatchAnswers());
  AddTeamMatchLabel();
}

}  // namespace Team_match
