#pragma once
// What the panels of the challenge are opened with.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
struct Rsp_MergeReward;
}  // namespace PlatEvent

struct UIChallengePassInfo_MergeData : UIPanelData {
  bool needAnim = false;  // he has just come further: it begins one level back, and fills up
};
struct UIChallengeShopData : UIPanelData {
  std::function<void()> closeBack;
};
struct UIChallengeTreasureCol_MergeData : UIPanelData {
  int boxType = 0, price = 0;
  bool isFiveOpen = false;  // all places are taken: it is opened now, or lost
  std::function<void()> open;
};
struct UIChallengeTreasureColKey_MergeData : UIPanelData {
  int keyType = 0;
  bool opens = true;               // one of his chests
  std::int64_t changeCoin = 0;     // what it becomes when he has no chest for it
  std::function<void()> callback;  // when it closes
};
struct UIChallengeTreasureAw_MergeData : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  std::function<void()> callback;
};

// --- Of the merge board ---
struct UIItemInfoDialogData : UIPanelData {
  int typeID = 0, lv = 0;  // the family, and the level that is marked
};
struct UIMergeHelperData : UIPanelData {
  int index = 0;
};
struct UIMergeLevelData : UIPanelData {
  bool playAnim = false;  // the level has been finished
};
struct UIMergeLoopCollectData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_MergeReward> msg;
  std::function<void()> callback;
};
struct UISplitItemDialogData : UIPanelData {
  int id = 0;
  std::function<void()> callback;
};

// --- Of the pipes ---
struct UIWaterCheckChangeData : UIPanelData {
  std::function<void(bool)> callback;
  int selectColor = 0, originColor = 0;  // the pipe that he chose, and the one for which the joint was won
};
struct UIWaterGetLvAwardData : UIPanelData {
  int level = 1;  // that is over
  msg::Sub<PlatEvent::RewardInfo> info;
  std::function<void()> callback;  // all is collected
};
struct UIWaterLvChooseData : UIPanelData {
  bool showAnim = false;  // a new level has begun
  std::function<void()> callBack;
};

void AddChallengeArt();
