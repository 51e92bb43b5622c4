#pragma once
// Events of new machines' passes.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_CacheNewThemeID;
struct Rsp_ColNMCardReward;
struct Rsp_ColNewThemePassReward;
struct Rsp_NoticeUserNewThemePassInfo;
}  // namespace PlatEvent

struct RspNewSlotsResetEvent {};
struct ColNMCardRewardEvent {
  msg::Sub<PlatEvent::Rsp_ColNMCardReward> msg;
};
struct RspGetNewSlotsPassNotifyEvent {};
struct RspNewSlotsPassNotify {
  msg::Sub<PlatEvent::Rsp_NoticeUserNewThemePassInfo> msg;
};
struct RspNewSlotsPassReward {
  msg::Sub<PlatEvent::Rsp_ColNewThemePassReward> msg;
};
struct RspBuyNewThemeRsp {
  msg::Sub<PlatEvent::Rsp_CacheNewThemeID> msg;
};
