#pragma once
// IDs of the panels that only the timed activities open.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UILottyRule);
PANEL_ID(UIRepeatWinCheck);
}  // namespace Define::C_Layer::LayerID
