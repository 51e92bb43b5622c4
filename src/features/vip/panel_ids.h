#pragma once
// The panels that nobody else opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIVipIntroduce);
PANEL_ID(UINewVipTip);
PANEL_ID(UINewVipIntroduce);
}  // namespace Define::C_Layer::LayerID
