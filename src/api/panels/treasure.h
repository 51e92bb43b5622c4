#pragma once
// ID of the treasure hunt's panel, for other features that open this panel.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UITreasureMain);
}  // namespace Define::C_Layer::LayerID
