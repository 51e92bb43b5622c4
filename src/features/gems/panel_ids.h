#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIWishGem);
PANEL_ID(UIWishGemGet);
PANEL_ID(UIWishGemGetAward);
PANEL_ID(UIWishGemUnlock);
PANEL_ID(UIWishGemInfo);
PANEL_ID(UIWishGemAcceptGuide);
PANEL_ID(UIWishGemThemeGuide);
PANEL_ID(UIWishGemMainGuide);
PANEL_ID(UIWishGemUnlockGuide);
}  // namespace Define::C_Layer::LayerID
