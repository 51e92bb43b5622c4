#pragma once
// Panels that only the treasure week opens.

#include "api/panels/treasure.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UITreasureMainGuide);
PANEL_ID(UITreasureState);
PANEL_ID(UITreasureOpen);
PANEL_ID(UITreasureGift);
PANEL_ID(UITreasureOpenDay);
PANEL_ID(UITreasureRule);
PANEL_ID(UITreasureFail);
PANEL_ID(UITreasureSuc);
PANEL_ID(UITreasureFirstGet);
PANEL_ID(UITreasureTip);
}  // namespace Define::C_Layer::LayerID
