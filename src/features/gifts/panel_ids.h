#pragma once
// IDs of panels that only the gifts open.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UISpeedGift);
PANEL_ID(UIMonthCard);
PANEL_ID(UIMonthCardInfo);
PANEL_ID(UINormalGift);
PANEL_ID(UILimitGift);
PANEL_ID(UIBrokeGift);
}  // namespace Define::C_Layer::LayerID
