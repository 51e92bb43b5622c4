#pragma once
// Data for opening the clubs' panels.

#include "engine/math.h"
#include "framework/ui_panel.h"
#include "protocol/Club.msg.h"

namespace PlatEvent {
struct RewardInfo;
struct StampInfo;
}  // namespace PlatEvent

struct UIClubTipData : UIPanelData {
  static constexpr int kOneButton = 1;
  int type = 0;
  std::string title, content;
  std::function<void()> sureBack, cancelBack;
  std::string sureTip = "YES", cancelTip = "NO";
};
struct UIClubPromoteTipData : UIPanelData {
  int type = 0;  // a ClubOperMemType
  msg::Sub<PlatEvent::ClubMemberInfo> info;
  std::function<void()> sureBack;
};
struct UIClubMemberMenuData : UIPanelData {
  Vec3 position;  // position of the pressed button, beside which the menu opens
};
struct UIClubCreateData : UIPanelData {
  int showType = 1;  // ClubOperType: Create or Change
};
struct UIClubChoiceBadgeData : UIPanelData {
  int showType = 1;
};
struct UIClubChoiceLocationData : UIPanelData {
  std::function<void()> closeBack;
};
struct UIClubChoiceLvData : UIPanelData {
  std::function<void(int level, int vip)> closeBack;  // indexes in ClubLevelList and ClubVipLevelList
};
struct UIClubRewardData : UIPanelData {
  std::vector<msg::Sub<PlatEvent::RewardInfo>> rewardList;
  std::function<void()> closeBack;
  int type = 0;  // a ClubChatItemHelpType
};
struct UIClubPassRewardData : UIPanelData {
  msg::Sub<PlatEvent::ClubAward> clubAward;
};
// The player's rank among the club's members in the last season.
struct UIClubRankMemberEndData : UIPanelData {
  std::int64_t coins = 0;
  int rank = 0;
  std::function<void()> call;
};
struct UIClubStampData : UIPanelData {
  std::function<void(const msg::Sub<PlatEvent::StampInfo>& stamp)>
      closeBack;  // gets the stamp that the player asks for
};
// Another member's request for a stamp.
struct UIClubStampTipData : UIPanelData {
  msg::Sub<PlatEvent::ChatInfo> data;
  std::function<void()> sureBack;
};
