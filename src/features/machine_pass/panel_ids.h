#pragma once
// Panels that only the passes of new machines open.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UINewSlotsPass);
PANEL_ID(UISawPuzzleRule);
PANEL_ID(UINewSlotsPassCollect);
}  // namespace Define::C_Layer::LayerID
