#include "features/razovo/messages.h"
#include "features/razovo/panel_ids.h"
#include "features/razovo/razovo_strip.h"
#include "features/razovo/razovo_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIRazovo, PanelOf<class UIRazovo>},
    {LayerID::UIRazovoPop, PanelOf<class UIRazovoPop>},
    {LayerID::UIRazovoEndPop, PanelOf<class UIRazovoEndPop>},
    {LayerID::UIRazovoInfoPop, PanelOf<class UIRazovoInfoPop>},
    {LayerID::UIRazovoSpinGuide, PanelOf<class UIRazovoSpinGuide>},
    {LayerID::UIRazovoWildGuide, PanelOf<class UIRazovoWildGuide>},
};

namespace Razovo {

void Add(Feature& feature) {
  feature.System<IRazovoSystem, RazovoSystem>();
  feature.Model<IRazovoModel, RazovoModel>();
  feature.Panels(kPanels);
  feature.Answers(RazovoAnswers());
  RazovoStrip::AddSymbols();
}

}  // namespace Razovo
