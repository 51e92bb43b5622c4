#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIGuideChangeBet);
PANEL_ID(UIGuideStart);
PANEL_ID(UIGuideFirstSpin);
PANEL_ID(UIGuideSecondSpin);
PANEL_ID(UIGuideSocial);
PANEL_ID(UIGuideAward);
}  // namespace Define::C_Layer::LayerID
