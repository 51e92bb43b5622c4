#include "api/panel_ids.h"
#include "features/ranks/rank_model.h"
#include "features/ranks/rank_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIRank, PanelOf<class UIRank>},
    {LayerID::UIRankGuide, PanelOf<class UIGuideRank>},
    {LayerID::UIRankGuideFifth, PanelOf<class UIRankGuideFifth>},
    {LayerID::UIRankGuideFirst, PanelOf<class UIGuideRankFirst>},
    {LayerID::UIRankGuideFourth, PanelOf<class UIRankGuideFourth>},
    {LayerID::UIRankGuideSecond, PanelOf<class UIRankGuideSecond>},
    {LayerID::UIRankGuideThird, PanelOf<class UIRankGuideThird>},
    {LayerID::UIRankInfoPop, PanelOf<class UIRankInfoPop>},
    {LayerID::UIRankJS, PanelOf<class UIRankJS>},
    {LayerID::UIRankThemeGuide, PanelOf<class UIRankThemeGuide>},
};

namespace Ranks {

void Add(Feature& feature) {
  feature.System<IRankSystem, RankSystem>();
  feature.Model<IRankModel, RankModel>();
  feature.Panels(kPanels);
  AddRankParts();
}

}  // namespace Ranks
