#pragma once
// Panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UILoungeGetPoint);
PANEL_ID(UILoungeInfoPop);
PANEL_ID(UILoungeFull);
PANEL_ID(UILoungeExpire);
}  // namespace Define::C_Layer::LayerID
