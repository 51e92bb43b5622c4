#pragma once
// Panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIEmailDelete);
PANEL_ID(UIEmailCollect);
}  // namespace Define::C_Layer::LayerID
