#pragma once
// Panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIThemeGroupRankEnd);
}  // namespace Define::C_Layer::LayerID
