#pragma once
// Seasonal events (holiday marble game, dream town, slot-plus-bingo).

#include "engine/node.h"
#include "protocol/message.h"

struct RspHolidayDataChangeEvent {
  msg::Sub<PlatEvent::Rsp_HolidayDataChange> msg;
};
struct RspHolidayMarbleChangeEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleChange> msg;
};
struct RspHolidayMarbleSpinEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleSpin> msg;
};
struct RspHolidayMarbleGetMulEvent {
  msg::Sub<PlatEvent::Rsp_HolidayMarbleGetMul> msg;
};
struct RspHolidaySendMarbleEvent {
  msg::Sub<PlatEvent::Rsp_HolidaySendMarble> msg;
};
struct RspCollectMarbleSpinRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectMarbleSpinReward> msg;
};
struct RspCollectGoldMarbleRewardEvent {
  msg::Sub<PlatEvent::Rsp_CollectGoldMarbleReward> msg;
};
struct RspCollectHolidayFreeEvent {
  msg::Sub<PlatEvent::Rsp_CollectHolidayFree> msg;
};
struct RspExchangeHolidayStoreEvent {
  msg::Sub<PlatEvent::Rsp_exchangeHolidayStore> msg;
};
struct RspSpinOutHolidayPassExpEvent {
  msg::Sub<PlatEvent::Rsp_SpinOutHolidayPassExp> msg;
};
struct HalloweenPassBuyCollectEvent {};
struct HalloweenBallTouchEndEvent {
  std::string name;
};
struct HalloweenDoubleMultEvent {};
struct NotifyHalloweenMarbleEvent {};
struct FlushHalloweenRankChangeEvent {
  Ref<Node> Transform;
};
struct FlushHalloweenRankLstItemEvent {
  Ref<Node> Transform;
};
struct BuildDreamChangePageEvent {
  int index = 0;
};
struct BuildDreamEndEvent {};
struct Rsp_GetDreamTownDataEvent {
  msg::Sub<PlatEvent::Rsp_GetDreamTownData> msg;
};
struct Rsp_SetDreamTownGuideEvent {
  msg::Sub<PlatEvent::Rsp_SetDreamTownGuide> msg;
};
struct Rsp_OpenBookNormalBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenBookNormalBox> msg;
};
struct Rsp_OpenBookWildBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenBookWildBox> msg;
};
struct Rsp_OutBookBoxEvent {
  msg::Sub<PlatEvent::Rsp_OutBookBox> msg;
};
struct Rsp_ColBookFreeRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColBookFreeReward> msg;
};
struct Rsp_ColBookRanBoxRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColBookRanBoxReward> msg;
};
struct RspRazovoSpinEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoNormalWildEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoSpecialWildEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct RazovoSKipEvent {
  msg::Sub<PlatEvent::LevelRushRecv> msg;
};
struct NotifyRazovoBtnClickEvent {};
struct NotifyRazovoBtnLongPressEvent {};
struct NotifyRazovoBuyEvent {
  int spinNum = 0;
};
struct CloseBingoEvent {};
struct CacheBingoIndexEvent {};
