#pragma once
// Events of the bars above and below the reels.

#include <cstdint>

#include "api/slot_kinds.h"
#include "engine/tween.h"
#include "framework/command.h"

class Node;

struct BottomAddGoldEvent {
  std::int64_t AddGold = 0;
  float Time = 0;
};
struct BottomButtonChangeEvent {
  BottomButtonState State{};
};
struct BottomStopEvent {};
struct UpdateBottomFreeGameTimeEvent {};
struct OnNotifyBottomSpinClickEvent {
  bool CanClickSpin = false, IsButtonClick = false;
};
struct StopButtonClickEvent {};
struct OnNotifyBottomHoldEvent {};
struct OnNotifyBottomAutoSpinEvent {};
struct AutoSpinChangeEvent {
  bool IsStart = false;
  ::BettingDisplayStatus BettingDisplayStatus{};
};
struct SetButtonSpinFirstEffectEvent {
  bool IsVisiable = false;
};
struct SetButtonSpinSecondEffectEvent {
  bool IsVisiable = false;
};
struct BottomRollingEvent {
  float RollingTime = 0;
};
struct BottomSpinResultEvent {
  int State = 0;
  std::int64_t TotalWin = 0;
  ::SlotBetCfg SlotBetCfg;
};
struct BottomSpinEndEvent {
  int State = 0;
  bool CanUpdateFreeGameTime = false;
};
struct PreUpDateFreeEvent {
  int remain = 0, total = 0;
};
struct ShowFreeEvent {
  bool show = false;
};
struct NottfiyBottomUpdateFreeEvent {};
struct TopBottomMoveDisappearEvent {
  bool Disappear = false;
  float DisappearTime = 0;
  int Type = 0;
  bool IsBottom = false, IsTop = false;

  Ease Motion() const { return Disappear ? Ease::InQuad : Ease::OutQuad; }
};
// Moves both bars out of the screen, or back.
inline TopBottomMoveDisappearEvent BothBars(bool away, float seconds = 0.3F) {
  return {.Disappear = away, .DisappearTime = seconds, .Type = 1, .IsBottom = true, .IsTop = true};
}
struct OnShowButtonBarEvent {};
struct UserActiveEvent {
  bool IsActive = false;
};
struct ChangeUserParentEvent {
  Ref<Node> nUser;
};
struct OpenTableRuleEvent {};

// Commands that only send their event.
using ButtomAddGoldCommnad = Publish<BottomAddGoldEvent>;
using ButtomButtonChangeCommnad = Publish<BottomButtonChangeEvent>;
using ButtomStopCommand = Publish<BottomStopEvent>;
using UpdateBottomFreeGameTimeCommand = Publish<UpdateBottomFreeGameTimeEvent>;
using OnNotifyBottomSpinClickCommand = Publish<OnNotifyBottomSpinClickEvent>;
using StopButtonClickCommand = Publish<StopButtonClickEvent>;
using OnNotifyBottomHoldCommand = Publish<OnNotifyBottomHoldEvent>;
using OnNotifyBottomAutoSpinCommand = Publish<OnNotifyBottomAutoSpinEvent>;
using AutoSpinChangeCommand = Publish<AutoSpinChangeEvent>;
using SetButtonSpinFirstEffectCommand = Publish<SetButtonSpinFirstEffectEvent>;
using SetButtonSpinSecondEffectCommand = Publish<SetButtonSpinSecondEffectEvent>;
using BottomRollingCommand = Publish<BottomRollingEvent>;
using UserActiveCommand = Publish<UserActiveEvent>;
using ChangeUserParentCommand = Publish<ChangeUserParentEvent>;
using OnShowButtonBarCommand = Publish<OnShowButtonBarEvent>;
using NotiffyUpdateFreeCommand = Publish<NottfiyBottomUpdateFreeEvent>;
using TopBottomMoveDisappearCommand = Publish<TopBottomMoveDisappearEvent>;
using OpenTableRuleCommand = Publish<OpenTableRuleEvent>;
