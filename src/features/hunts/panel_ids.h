#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIWorldHuntMain);
PANEL_ID(UIWorldHuntMainGuide);
PANEL_ID(UIWorldHuntOpen);
PANEL_ID(UIWorldHuntLuckyTip);
PANEL_ID(UIWorldHuntThemeTip);
PANEL_ID(UIThreeDExtraBetThemeTip);
PANEL_ID(UIThreeDExtraBetNormalPop);
PANEL_ID(UIThreeDExtraBetBossPop);
PANEL_ID(UIThreeDExtraBetBossComing);
PANEL_ID(UIThreeDRank);
PANEL_ID(UIThreeDRankInfo);
}  // namespace Define::C_Layer::LayerID
