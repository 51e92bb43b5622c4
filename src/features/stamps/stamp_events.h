#pragma once
// Events of the stamp albums: the server's replies, and news between their panels.

#include <functional>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CollectShinySpin;
struct Rsp_ExchangeMagicStamp;
struct Rsp_ExchangeStarHouse;
struct Rsp_GetSectHistory;
struct Rsp_GetStampHistory;
struct Rsp_GetStampReCoin;
struct Rsp_GetUserHisSeasonStamp;
struct Rsp_NotifyAlbumCollect;
struct Rsp_ResetCurSeasonStamp;
struct Rsp_SpinShiny;
struct StampSeasonHistory;
}  // namespace PlatEvent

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
struct CheckHistoryStampEvent {
  bool bResume = false;
  msg::Sub<PlatEvent::StampSeasonHistory> seasonInfo;
  std::function<void()> callback;
};
struct StampSpinAnimEnd {};
