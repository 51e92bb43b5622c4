#pragma once
// The panel of the treasure week that others open, too.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UITreasureMain);
}  // namespace Define::C_Layer::LayerID
