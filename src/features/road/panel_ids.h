#pragma once
// Panels that only the road (which unlocks features for new players) opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIRookieRoad);
PANEL_ID(UIRookieUnLock);
}  // namespace Define::C_Layer::LayerID
