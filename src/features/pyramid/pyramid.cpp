#include "api/panel_ids.h"
#include "features/pyramid/pyramid_pass.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIPyramidMain, PanelOf<class UIPyramidMain>},
};

namespace Pyramid {

void Add(Feature& feature) {
  feature.Panels(kPanels);
  AddPyramidLabel();
}

}  // namespace Pyramid
