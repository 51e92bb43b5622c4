#pragma once
// Panel data of the challenge.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
struct Rsp_MergeReward;
}  // namespace PlatEvent

struct UIChallengePassInfo_MergeData : UIPanelData {
  bool needAnim = false;  // animates the progress from the previous level to the current one
};
struct UICollectPassPlus_MergeData : UIPanelData {
  int CollectLevel = -1;  // collects only this level's golden gifts; -1: all unclaimed gifts
};
struct UIChallengeShopData : UIPanelData {
  std::function<void()> closeBack;
};
struct UIChallengeTreasureCol_MergeData : UIPanelData {
  int boxType = 0, price = 0;
  bool isFiveOpen = false;  // no free place: the chest is opened now, or lost
  std::function<void()> open;
};
struct UIChallengeTreasureColKey_MergeData : UIPanelData {
  int keyType = 0;
  bool opens = true;               // the key fits one of the player's chests
  std::int64_t changeCoin = 0;     // coins paid instead of a key that fits no chest; 0: none
  std::function<void()> callback;  // called when the panel closes
};
struct UIChallengeTreasureAw_MergeData : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  std::function<void()> callback;
};

// --- Merge game ---
struct UIItemInfoDialogData : UIPanelData {
  int typeID = 0, lv = 0;  // the item's family, and the level to mark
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

// --- Pipe game ---
struct UIWaterCheckChangeData : UIPanelData {
  std::function<void(bool)> callback;
  int selectColor = 0, originColor = 0;  // the chosen pipe, and the pipe for which the joint was won
};
struct UIWaterGetLvAwardData : UIPanelData {
  int level = 1;  // the finished level
  msg::Sub<PlatEvent::RewardInfo> info;
  std::function<void()> callback;  // called when all is collected
};
struct UIWaterLvChooseData : UIPanelData {
  bool showAnim = false;  // a new level has begun
  std::function<void()> callBack;
};

void AddChallengeArt();
