#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UITestLogin);
PANEL_ID(UITestServerLogin);
}  // namespace Define::C_Layer::LayerID
