#pragma once
// IDs of the panels that only the VIP club opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIVipIntroduce);
PANEL_ID(UINewVipTip);
PANEL_ID(UINewVipIntroduce);
}  // namespace Define::C_Layer::LayerID
