#pragma once
// Events of a turn: the server's replies, and its end.

#include "framework/command.h"
#include "protocol/message.h"

namespace Slot2 {
struct Rsp_Spin;
}

enum class E_ERROR_CODE;
enum class E_FEATURE_GAME;
enum class TURN_SPIN_STATUS;

struct RspNotifyEnterGameEvent {
  msg::Sub<Slot2::Rsp_Spin> msg;
  bool isReEnter = false;
};
struct RspNotifyCommonSpinEvent {
  E_FEATURE_GAME State{};
  bool IsReEnter = false;
  TURN_SPIN_STATUS TurnState{};
  bool isChangeNext = false;
};
// The server refused a spin: the reels land on what they showed before, and the player can spin again.
struct RspNotifyCommonSpinErrorEvent {
  E_ERROR_CODE ErrorCode{};
};
struct NotifyThemeErrorEvent {
  int errCode = 0;
};
struct RspCommonEvent {
  msg::Sub<Slot2::Rsp_Spin> msg;
  bool isReEnter = false;
};
struct SpinFinishEvent {};
struct SpinGuideEvent {
  bool IsReEnter = false;
};
struct ResumeSpinEvent {};

// Commands that only send their event.
using SpinGuideCommand = Publish<SpinGuideEvent>;
using RspCommonCommand = Publish<RspCommonEvent>;
using SpinFinishCommand = Publish<SpinFinishEvent>;
using ResumeSpinCommond = Publish<ResumeSpinEvent>;
