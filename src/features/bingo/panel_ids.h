#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIRazovo);
PANEL_ID(UIRazovoPop);
PANEL_ID(UIRazovoEndPop);
PANEL_ID(UIRazovoSpinGuide);
PANEL_ID(UIRazovoWildGuide);
PANEL_ID(UIRazovoInfoPop);
}  // namespace Define::C_Layer::LayerID
