#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UISprintLevel);
PANEL_ID(UISprintLevelRule);
PANEL_ID(UISprintLevelInit);
PANEL_ID(UISprintLevelFinalReward);
PANEL_ID(UINewSprintLevel);
PANEL_ID(UINewSprintLevelRule);
PANEL_ID(UINewSprintLevelInit);
PANEL_ID(UINewSprintLevelReward);
PANEL_ID(UINewSprintLevelFinalReward);
}  // namespace Define::C_Layer::LayerID
