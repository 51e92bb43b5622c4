#pragma once
// IDs of panels that are opened by other features, too.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UILvlUp);
PANEL_ID(UILvlInfo);
PANEL_ID(UIVipLvUp);
PANEL_ID(UIVipInfo);
PANEL_ID(UIThemeAutoSpin);
PANEL_ID(UIThemeAutoSpinRule);
PANEL_ID(UIMissionLegendPop);
PANEL_ID(UIPassCollect);
PANEL_ID(UIPassCollectPlus);
PANEL_ID(UIPassBuyPlusCollect);
PANEL_ID(UIQuestPassBuy);
PANEL_ID(UIStampBook);
PANEL_ID(UIStampCollectAward);
PANEL_ID(UIRankThemeGuide);
PANEL_ID(UIClubRankEnd);
PANEL_ID(UISprintLevelReward);
PANEL_ID(UIWorldHuntRule);
PANEL_ID(UIThreeDExtraBetSlot);
PANEL_ID(UIThreeDExtraBetPop);
PANEL_ID(UILoungeMain);
PANEL_ID(UIQuestCollectRule);
PANEL_ID(UISawPuzzle);
PANEL_ID(UILoungeSelect);
PANEL_ID(UIFBInvitePop);
PANEL_ID(UINewVipInfo);
PANEL_ID(UIThemeGroupRankInfo);
PANEL_ID(UIBuildDreamMain);
PANEL_ID(UIBuildDreamOpenBox4);
PANEL_ID(UIBuildDreamPop);
PANEL_ID(UIHalloweenMarble);
PANEL_ID(UIHalloweenRank);
PANEL_ID(UIHalloweenRule);
PANEL_ID(UIHalloweenPassBuy);
PANEL_ID(UIHalloweenEXShop);
}  // namespace Define::C_Layer::LayerID
