#include "features/bingo/bingo_strip.h"
#include "features/bingo/messages.h"
#include "features/bingo/panel_ids.h"
#include "features/bingo/razovo_system.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIRazovo, PanelOf<class UIRazovo>},
    {LayerID::UIRazovoPop, PanelOf<class UIRazovoPop>},
    {LayerID::UIRazovoEndPop, PanelOf<class UIRazovoEndPop>},
    {LayerID::UIRazovoInfoPop, PanelOf<class UIRazovoInfoPop>},
    {LayerID::UIRazovoSpinGuide, PanelOf<class UIRazovoSpinGuide>},
    {LayerID::UIRazovoWildGuide, PanelOf<class UIRazovoWildGuide>},
};

namespace Bingo {

void Add(FeatureRegistry& registry) {
  registry.System<IRazovoSystem, RazovoSystem>();
  registry.Model<RazovoModel>();
  registry.Panels(kPanels);
  registry.Handlers(BingoAnswers());
  BingoStrip::AddSymbols();
}

}  // namespace Bingo
