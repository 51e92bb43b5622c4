#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UISigned_New);
PANEL_ID(UISigned_Normal);
PANEL_ID(UISigned_Award);
}  // namespace Define::C_Layer::LayerID
