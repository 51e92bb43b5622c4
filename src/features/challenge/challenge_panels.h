#pragma once
// Data for opening the challenge's panels.

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
struct Rsp_MergeReward;
}  // namespace PlatEvent

struct UIChallengePassInfo_MergeData : UIPanelData {
  bool needAnim = false;  // true: shows how the progress moves from the previous level to the current one
};
struct UICollectPassPlus_MergeData : UIPanelData {
  int CollectLevel = -1;  // collects only this level's gifts from the golden pass; -1: all unclaimed gifts
};
struct UIChallengeShopData : UIPanelData {
  std::function<void()> closeBack;
};
struct UIChallengeTreasureCol_MergeData : UIPanelData {
  int boxType = 0, price = 0;
  bool isFiveOpen = false;  // true: the player already has four chests, and must open this one now or lose it
  std::function<void()> open;
};
struct UIChallengeTreasureColKey_MergeData : UIPanelData {
  int keyType = 0;
  bool opens = true;               // true: the player has a chest that this key opens
  std::int64_t changeCoin = 0;     // coins that the player gets instead, if the key fits no chest; 0: none
  std::function<void()> collect;   // called when the player collects these coins
  std::function<void()> callback;  // called when the panel closes
};
struct UIChallengeTreasureAw_MergeData : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> rewardInfo;
  std::function<void()> callback;
};

// --- Merge game ---
struct UIItemInfoDialogData : UIPanelData {
  int typeID = 0, lv = 0;  // a family of items that merge into each other, and the level to highlight in it
};
struct UIMergeHelperData : UIPanelData {
  int index = 0;
};
struct UIMergeLevelData : UIPanelData {
  bool playAnim = false;  // true: the player has just finished a level, so the panel collects its prize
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
  // `originColor`: the pipe for which a piece was won; `selectColor`: the pipe that the player has chosen for it
  int selectColor = 0, originColor = 0;
};
struct UIWaterGetLvAwardData : UIPanelData {
  int level = 1;  // the level that the player has finished
  msg::Sub<PlatEvent::RewardInfo> info;
  std::function<void()> callback;  // called when the player has collected the prize
};
struct UIWaterLvChooseData : UIPanelData {
  bool showAnim = false;  // true: shows how a new level unlocks
  std::function<void()> callBack;
};

void AddChallengeArt();
