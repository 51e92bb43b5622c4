#pragma once
// IDs of the panels that only the league opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIRank);
PANEL_ID(UIRankInfoPop);
PANEL_ID(UIRankGuideSecond);
PANEL_ID(UIRankGuide);
PANEL_ID(UIRankGuideFirst);
PANEL_ID(UIRankGuideThird);
PANEL_ID(UIRankGuideFourth);
PANEL_ID(UIRankGuideFifth);
PANEL_ID(UIRankJS);
}  // namespace Define::C_Layer::LayerID
