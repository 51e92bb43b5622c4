#pragma once
// IDs of the panels that only the seats and the chat at the table open.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIChat);
}  // namespace Define::C_Layer::LayerID
