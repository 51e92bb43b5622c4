#pragma once
// IDs of panels that only the challenge opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIMergeMain);
PANEL_ID(UIWaterPipeMain);
PANEL_ID(UIWaterLvChoose);
PANEL_ID(UIWaterPipeInfo);
PANEL_ID(UIWaterCheckChange);
PANEL_ID(UIWaterGetLvAward);
PANEL_ID(UIWaterSpinGuide);
PANEL_ID(UIWaterChangeGuide);
PANEL_ID(UIWaterPipePop);
PANEL_ID(UISplitItemDialog);
PANEL_ID(UIItemInfoDialog);
PANEL_ID(UIMergeLevel);
PANEL_ID(UIMergeHelper);
PANEL_ID(UIChallengeTreasureCol_Merge);
PANEL_ID(UIChallengeTreasureAw_Merge);
PANEL_ID(UIChallengePassInfo_Merge);
PANEL_ID(UICollectPass_Merge);
PANEL_ID(UICollectPassPlus_Merge);
PANEL_ID(UIChallengeShop);
PANEL_ID(UIMergeLoopCollect);
PANEL_ID(UIChallengeGemDialog);
PANEL_ID(UIChallengeMutl);
PANEL_ID(UIChallengeTreasureColKey_Merge);
PANEL_ID(UIBLevelEndTipsDialog);
PANEL_ID(UIBLevelRank);
PANEL_ID(UIBLevelRankInfo);
PANEL_ID(UIBLevelSpinPop);
}  // namespace Define::C_Layer::LayerID
