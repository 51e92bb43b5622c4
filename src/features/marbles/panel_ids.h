#pragma once
// IDs of the panels that only the marble game opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIHalloweenExchangePop);
PANEL_ID(UIHalloweenMarbleRule);
PANEL_ID(UIHalloweenGift);
PANEL_ID(UIHalloweenFirstStep);
PANEL_ID(UIHalloweenSceondStep);
PANEL_ID(UIHalloweenThirdStep);
PANEL_ID(UIHalloweenFourthStep);
}  // namespace Define::C_Layer::LayerID
