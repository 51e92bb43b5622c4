#pragma once
// Panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UINewTask);
PANEL_ID(UINewTaskAward);
}  // namespace Define::C_Layer::LayerID
