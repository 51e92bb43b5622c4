#include "features/guide/guide_system.h"
#include "features/guide/panel_ids.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIGuideAward, PanelOf<class UIGuideAward>},
    {LayerID::UIGuideChangeBet, PanelOf<class UIGuideChangeBet>},
    {LayerID::UIGuideFirstSpin, PanelOf<class UIGuideFirstSpin>},
    {LayerID::UIGuideSecondSpin, PanelOf<class UIGuideSecondSpin>},
    {LayerID::UIGuideSocial, PanelOf<class UIGuideSocial>},
    {LayerID::UIGuideStart, PanelOf<class UIGuideStart>},
};

void AddGuidePictures();

static constexpr PopUp kPopUps[] = {
    {39, LayerID::UIGuideAward, ShowBySystem<IGuideSystem, &GuideSystem::ShowAward>},
};

namespace Guide {

void Add(FeatureRegistry& registry) {
  registry.System<IGuideSystem, GuideSystem>();
  registry.Panels(kPanels);
  registry.PopUps(kPopUps);
  AddGuidePictures();
}

}  // namespace Guide
