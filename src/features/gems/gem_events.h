#pragma once
// Events of the wish gems.

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_AcceptPassWinBox;
struct Rsp_OpenWinBox;
struct Rsp_OutWinBox;
struct Rsp_UnlockWinBox;
}  // namespace PlatEvent

struct Rsp_OutWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_OutWinBox> msg;
};
struct Rsp_OpenWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_OpenWinBox> msg;
};
struct Rsp_UnlockWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_UnlockWinBox> msg;
};
struct RspAcceptPassWinBoxEvent {
  msg::Sub<PlatEvent::Rsp_AcceptPassWinBox> msg;
};
struct WinBoxCollectEvent {
  int boxLv = 0;
};
struct WinBoxInfoChangeEvent {};
struct NotifyCloseWishGuideEvent {};
