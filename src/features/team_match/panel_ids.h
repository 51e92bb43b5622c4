#pragma once
// IDs of the panels that only the team match opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIThemeGroupRankEnd);
}  // namespace Define::C_Layer::LayerID
