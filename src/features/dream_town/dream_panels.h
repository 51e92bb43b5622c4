#pragma once
// Data for opening the dream town's panels.

#include "api/seasonal.h"

namespace PlatEvent {
struct DreamBookAddPoint;
struct DreamTownCollection;
struct RewardInfo;
struct Rsp_ColBookFreeReward;
struct Rsp_ColBookRanBoxReward;
struct Rsp_OpenBookNormalBox;
}  // namespace PlatEvent

// --- Opening boxes; `callBack` is called when the panel has shown everything ---
struct UIBuildDreamOpenBox1Data : UIPanelData {
  msg::Sub<PlatEvent::Rsp_OpenBookNormalBox> msg;
  std::function<void()> callBack;
};
struct UIBuildDreamOpenBox2Data : UIPanelData {
  enum Type { kNormalBox = 1, kWildBox, kOverflow };
  int type = kNormalBox;
  std::vector<msg::Sub<PlatEvent::DreamBookAddPoint>> addPoint;
  msg::Sub<PlatEvent::DreamTownRankPointAdd> rankPointAdd;
  msg::Sub<PlatEvent::RewardInfo> finalRewardInfo;
  std::function<void()> callBack;
};
struct UIBuildDreamOpenBox3Data : UIPanelData {
  msg::Sub<PlatEvent::RewardInfo> finalRewardInfo;
  std::vector<msg::Sub<PlatEvent::DreamBookAddPoint>> addPoint;
  std::function<void()> callBack;
};

// --- Rewards ---
struct UIBuildDreamRandomBoxData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_ColBookRanBoxReward> msg;
};
struct UIBuildDreamIdleAwardData : UIPanelData {
  msg::Sub<PlatEvent::Rsp_ColBookFreeReward> msg;
};
struct UIBuildDreamCollectData : UIPanelData {
  int Season = 0;
  std::int64_t coin = 0;
  std::function<void()> callback;
};

// --- Past seasons ---
struct UIBuildDreamExhibitionDetailData : UIPanelData {
  msg::Sub<PlatEvent::DreamTownCollection> info;
};
struct UIBuildDreamExhibitionPreviewData : UIPanelData {
  int season = 0, cardID = 0;
};

// --- The guide; `callBack` opens its next step ---
struct UIBuildDreamGuideData : UIPanelData {
  std::function<void()> callBack;
};

void AddDreamArt();
