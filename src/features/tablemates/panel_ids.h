#pragma once
// The panels that nobody else opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIChat);
}  // namespace Define::C_Layer::LayerID
