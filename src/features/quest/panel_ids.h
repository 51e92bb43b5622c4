#pragma once
// Panels that only the quest (a journey over islands) opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIQuestPassBuyCollect);
PANEL_ID(UIQuestChapter);
PANEL_ID(UIGuideQuestCollect1);
PANEL_ID(UIQuestMap);
PANEL_ID(UIQuestIsland);
PANEL_ID(UIQuestBackDialog);
PANEL_ID(UIQuestInfoDialog);
PANEL_ID(UIQuestMissionDialog);
PANEL_ID(UIQuestPassInfo);
PANEL_ID(UIGuideQuestPass1);
PANEL_ID(UIGuideQuestPass2);
PANEL_ID(UIQuestShop);
PANEL_ID(UIQuestBuyPropDialog);
PANEL_ID(UIQuestPassBuyGuide);
PANEL_ID(UIGuideQuestPass3);
PANEL_ID(UIQuestGuide);
PANEL_ID(UIQuestNewPlayerTaskGuide);
PANEL_ID(UIQuestIslanGuide);
PANEL_ID(UIQuestNewDialog);
PANEL_ID(UIQuestIsland_Rookie);
PANEL_ID(UIQuestNewPlayer);
PANEL_ID(UINewQuestRookiePop);
PANEL_ID(UIQuestNewPlayerBox);
PANEL_ID(UIQuestInfoDialog_Rookie);
PANEL_ID(UIQuestWheel);
PANEL_ID(UIQuestWheelJP);
PANEL_ID(UIQuestRank);
PANEL_ID(UIQuestCollectMain);
PANEL_ID(UIGuideQuestCollect2);
PANEL_ID(UIGuideQuestCollectWild);
PANEL_ID(UIGuideQuestCollectNext);
PANEL_ID(UIQuestCollectInfo);
PANEL_ID(UIQuestCollectOpen);
PANEL_ID(UIQuestNextRound);
PANEL_ID(UIQuestWildSelect);
PANEL_ID(UIQuestWildExchangeDialog);
PANEL_ID(UIQuestWildAwardDialog);
PANEL_ID(UIQuestCollectOpenAward);
}  // namespace Define::C_Layer::LayerID
