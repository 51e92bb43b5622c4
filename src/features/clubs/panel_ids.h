#pragma once
// IDs of panels that only this feature opens.

#include "api/panel_id.h"

namespace Define::C_Layer::LayerID {
PANEL_ID(UIClubInit);
PANEL_ID(UIClubMain);
PANEL_ID(UIClubCreate);
PANEL_ID(UIClubStampTip);
PANEL_ID(UIClubChoiceBadge);
PANEL_ID(UIClubChoiceLocation);
PANEL_ID(UIClubChoiceLv);
PANEL_ID(UIClubInviteFriends);
PANEL_ID(UIClubMemberMenu);
PANEL_ID(UIClubMenu);
PANEL_ID(UIClubPromoteTip);
PANEL_ID(UIClubChatEmoji);
PANEL_ID(UIClubRule);
PANEL_ID(UIClubStamp);
PANEL_ID(UIClubReward);
PANEL_ID(UIClubPassLevel);
PANEL_ID(UIClubLevel);
PANEL_ID(UIClubPassReward);
PANEL_ID(UIClubTip);
PANEL_ID(UIClubRankMain);
PANEL_ID(UIClubRankLevelInfo);
PANEL_ID(UIClubRulePop);
PANEL_ID(UIClubRankHistory);
PANEL_ID(UIClubRankMemberEnd);
PANEL_ID(UIClubRankPop);
PANEL_ID(UIClubRankHistoryMember);
}  // namespace Define::C_Layer::LayerID
