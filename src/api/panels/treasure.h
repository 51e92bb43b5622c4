#pragma once
// The treasure hunt's panel that other parts open, too.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UITreasureMain);
}  // namespace Define::C_Layer::LayerID
