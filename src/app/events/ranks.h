#pragma once
// Ranks, leagues, level rush and team match.

#include "engine/math.h"
#include "protocol/message.h"

struct RspGetRankListEvent {
  int type = 0;
  msg::Sub<PlatEvent::Rsp_GetRankList> msg;
};
struct UserRankDataInfoChangeEvent {
  msg::Sub<PlatEvent::Rsp_UserRankDataInfoChange> msg;
};
struct RankMachineEndEvent {
  msg::Sub<PlatEvent::RankMachineEnd> msg;
};
struct RankMachineOutPointEvent {};
struct RankCommonAddPointEvent {
  msg::Sub<PlatEvent::RankCommonAddPoint> msg;
};
struct RankGoodsPopEvent {
  std::vector<msg::Sub<PlatEvent::GoodsCfg>> goods;
  Vec3 pos;
};
struct RankChangeContentEvent {};
struct RankShowGuide {
  bool showRank = false;
};
struct RankJSEnd {};
struct RankJSEndFlush {};
struct RankJSShowFrame {};
struct RankJSShowLstFrame {};
struct ChangeLastRankEvent {};
struct RspPyramidAddPointEvent {
  msg::Sub<PlatEvent::Rsp_PyramidAddPoint> msg;
};
struct RspTeamMatchAddScore {
  msg::Sub<PlatEvent::Rsp_teamMatchAddScore> msg;
};
struct RspTeamMatchIntoGroup {
  msg::Sub<PlatEvent::Rsp_teamMatchIntoGroup> msg;
};
struct TeamMatchChangeRank {
  std::string rank;
};
struct LabelHelperPickLabelEvent {
  int index = 0;
};
struct RspNotifyRushInitEvent {};
struct RspNotifyRushRewardEvent {
  msg::Sub<PlatEvent::Rsp_NotifyRushReward> msg;
};
struct RspNewNotifyRushInitEvent {
  msg::Sub<PlatEvent::Rsp_NewNotifyRushInit> msg;
};
struct RspNewNotifyRushRewardEvent {
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> msg;
};
