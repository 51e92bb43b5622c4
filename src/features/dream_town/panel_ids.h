#pragma once
// IDs of panels that only the dream town opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIBuildDreamEndTip);
PANEL_ID(UIBuildDreamGuide1);
PANEL_ID(UIBuildDreamGuide2);
PANEL_ID(UIBuildDreamGuide3);
PANEL_ID(UIBuildDreamExhibition);
PANEL_ID(UIBuildDreamExhibitionDetail);
PANEL_ID(UIBuildDreamExhibitionPreview);
PANEL_ID(UIBuildDreamMap);
PANEL_ID(UIBuildDreamWildSelect);
PANEL_ID(UIBuildDreamIdleAward);
PANEL_ID(UIBuildDreamOpenBox1);
PANEL_ID(UIBuildDreamOpenBox2);
PANEL_ID(UIBuildDreamOpenBox3);
PANEL_ID(UIBuildDreamRulePop);
PANEL_ID(UIBuildDreamRank);
PANEL_ID(UIBuildDreamCollect);
PANEL_ID(UIBuildDreamRandomBox);
}  // namespace Define::C_Layer::LayerID
