#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIHalloweenMain);
PANEL_ID(UIHalloweenPassInfo);
PANEL_ID(UIHalloweenPassBuyCollect);
PANEL_ID(UIHalloweenPromotePig);
PANEL_ID(UIHalloweenPromoteShop);
}  // namespace Define::C_Layer::LayerID
