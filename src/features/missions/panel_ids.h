#pragma once
// Panels that only the missions and their pass open.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIMissionNotice);
PANEL_ID(UIMissionFramework);
PANEL_ID(UIMissionAward);
PANEL_ID(UIPassBuyPlus);
PANEL_ID(UIPassBuyLevel);
PANEL_ID(UIPassLevelUp);
PANEL_ID(UIPassBuyLevelOne);
PANEL_ID(UIMissionEntryGuide);
PANEL_ID(UIMissionCollectGuide);
PANEL_ID(UIMissionFrameGuide);
PANEL_ID(UIMissionWeeklyGuide);
PANEL_ID(UIMissionDailyGuide);
PANEL_ID(UIGrowthFundMain);
PANEL_ID(UIGrowthFundPassCollect);
PANEL_ID(UIGrowthFundPassCollectPlus);
PANEL_ID(UIGrowthFundPassBuyCollect);
}  // namespace Define::C_Layer::LayerID
