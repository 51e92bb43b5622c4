#pragma once
// Events about the connection, the login and the player's account.

#include <memory>
#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_AccountBindAward;
struct Rsp_ChangeUserIpInfo;
struct Rsp_Exception;
struct Rsp_OperClientStatus;
}  // namespace PlatEvent

struct UserInfo;

// The SDK's reply after the player has linked another account, such as one from Google.
struct RspBindState {
  int bindState = 0;
  std::string msg;
};

// Sent by the SDK system when an attempt to connect to the server ends. `ret`: true if the game is connected.
struct NetConnectEvent {
  bool ret = false;
};
// Sent by the SDK system when the connection to the server breaks and reconnecting begins.
struct NetDisConnectEvent {};
// Sent when the device's own network comes back (`ret` is true) or is lost (`ret` is false).
struct NetConnectSelfEvent {
  bool ret = false;
};
// Sent in addition to NetConnectSelfEvent when the device's network is lost.
struct NetDisConnectSelfEvent {};
// Sent by the login system, with the values of the SDK's login reply. `isGaming`: the player has an unfinished game.
struct LoginResultEvent {
  bool ret = false;
  std::shared_ptr<UserInfo> userInfo;
  bool isGaming = false;
  std::string msg;
  int code = 0;
};
struct BindResultEvent {
  RspBindState result;
};
struct RspAccountBindAward {
  msg::Sub<PlatEvent::Rsp_AccountBindAward> award;
};
struct RspUserDataReadyEvent {};
struct RspGetPlatInfoEvent {};
struct RspRspExceptionEvent {
  msg::Sub<PlatEvent::Rsp_Exception> Msg;
};
struct RspOperClientStatusEvent {
  msg::Sub<PlatEvent::Rsp_OperClientStatus> msg;
};
struct Rsp_ChangeUserIpInfoEvent {
  msg::Sub<PlatEvent::Rsp_ChangeUserIpInfo> msg;
};
struct XZFinishEvent {
  bool isSuccess = false;
  std::string type;
};
