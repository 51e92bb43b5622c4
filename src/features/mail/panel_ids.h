#pragma once
// IDs of the panels that only the inbox opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIEmailDelete);
PANEL_ID(UIEmailCollect);
}  // namespace Define::C_Layer::LayerID
