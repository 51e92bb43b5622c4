#pragma once
// Events of the lobby.

#include "framework/command.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_AccountBindAward;
struct Rsp_ReceiveFixedTimeAward;
struct Rsp_ReceiveFixedTimeAwardCollect;
}  // namespace PlatEvent

struct RspAccountBindAward {
  msg::Sub<PlatEvent::Rsp_AccountBindAward> award;
};
struct FixedTimeAwardCollectEvent {};
struct UpdateBonusCommandEvent {};
struct RspReceiveFixedTimeAward {
  msg::Sub<PlatEvent::Rsp_ReceiveFixedTimeAward> award;
};
struct RspReceiveFixedTimeAwardCollectEvent {
  msg::Sub<PlatEvent::Rsp_ReceiveFixedTimeAwardCollect> Award;
};
struct EnterThemeEvent {
  int playID = 0;
};
struct JumpThemeEvent {
  int playID = 0;
};
struct GameEntryNotifyEvent {
  int playID = 0;
};

// Commands that only send their event.
using FixedTimeAwardCollectCommand = Publish<FixedTimeAwardCollectEvent>;
using UpdateBonusCommand = Publish<UpdateBonusCommandEvent>;
