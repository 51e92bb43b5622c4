#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIFBInviteAward);
PANEL_ID(UIVVipInvite);
}  // namespace Define::C_Layer::LayerID
