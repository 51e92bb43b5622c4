#pragma once
// IDs of the panels that only the welcome week opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UINewTask);
PANEL_ID(UINewTaskAward);
}  // namespace Define::C_Layer::LayerID
