#pragma once
// Events about the connection, the login and the player's account.

#include <memory>
#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_ChangeUserIpInfo;
struct Rsp_Exception;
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
struct RspGetPlatInfoEvent {};
struct RspRspExceptionEvent {
  msg::Sub<PlatEvent::Rsp_Exception> Msg;
};
struct Rsp_ChangeUserIpInfoEvent {
  msg::Sub<PlatEvent::Rsp_ChangeUserIpInfo> msg;
};
struct XZFinishEvent {
  bool isSuccess = false;
  std::string type;
};
