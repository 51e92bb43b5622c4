#pragma once
// IDs of the panels that only the lounge opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UILoungeGetPoint);
PANEL_ID(UILoungeInfoPop);
PANEL_ID(UILoungeFull);
PANEL_ID(UILoungeExpire);
}  // namespace Define::C_Layer::LayerID
