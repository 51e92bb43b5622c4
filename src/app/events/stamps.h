#pragma once
// Stamps.

#include "protocol/message.h"

struct RspGetStampSpinEvent {
  msg::Sub<PlatEvent::StampPackage> stampPackage;
};
struct RspShinySpinEvent {
  msg::Sub<PlatEvent::Rsp_SpinShiny> msg;
};
struct RspCollectShinySpinEvent {
  msg::Sub<PlatEvent::Rsp_CollectShinySpin> msg;
};
struct RspStampAlbumCollectEvent {
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> msg;
};
struct RspStampExchangeEvent {
  msg::Sub<PlatEvent::Rsp_ExchangeStarHouse> msg;
};
struct RspStampHistoryEvent {
  msg::Sub<PlatEvent::Rsp_GetStampHistory> msg;
};
struct RspStampMagicExchangeEvent {
  msg::Sub<PlatEvent::Rsp_ExchangeMagicStamp> msg;
};
struct Rsp_GetSectHistoryEvent {
  msg::Sub<PlatEvent::Rsp_GetSectHistory> msg;
};
struct Rsp_GetStampReCoinEvent {
  msg::Sub<PlatEvent::Rsp_GetStampReCoin> msg;
};
struct Rsp_GetUserHisSeasonStampEvent {
  msg::Sub<PlatEvent::Rsp_GetUserHisSeasonStamp> msg;
};
struct Rsp_ResetCurSeasonStampEvent {
  msg::Sub<PlatEvent::Rsp_ResetCurSeasonStamp> msg;
};
struct RspCollectNoviceReward {
  msg::Sub<PlatEvent::Rsp_CollectNoviceReward> msg;
};
struct CheckHistoryStampEvent {
  bool bResume = false;
  msg::Sub<PlatEvent::StampSeasonHistory> seasonInfo;
  std::function<void()> callback;
};
struct StampSpinAnimEnd {};
struct UpdateStampEvent {};
