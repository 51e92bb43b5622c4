#pragma once
// Commands of the machines. Most only announce something.

#include "api/slot.h"
#include "framework/command.h"
#include "slot/events.h"

using InitStartCfgCommand = Publish<InitStartCfgEvent>;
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
using ClickSocialGuideCommand = Publish<ClickSocialGuideEvent>;
using SpinGuideCommand = Publish<SpinGuideEvent>;
using UserActiveCommand = Publish<UserActiveEvent>;
using AutoSpinCommnad = Publish<AutoSpinEvent>;
using ChangeUserParentCommand = Publish<ChangeUserParentEvent>;
using OnShowButtonBarCommand = Publish<OnShowButtonBarEvent>;
using RspCommonCommand = Publish<RspCommonEvent>;
using SpinStartCommand = Publish<SpinStartEvent>;
using ReelStartCommand = Publish<ReelStartEvent>;
using ReelFallBottomCommand = Publish<ReelFallBottomEvent>;
using ReelFastFallBottomCommand = Publish<ReelFastFallBottomEvent>;
using ReelStopCommand = Publish<ReelStopEvent>;
using SpinEndCommand = Publish<SpinEndEvent>;
using SplashShowCommand = Publish<SplashShowEvent>;
using SplashHideCommand = Publish<SplashHideEvent>;
using SplashEndCommand = Publish<SplashEndEvent>;
using BetChangeCommand = Publish<BetChangeEvent>;
using NottfiyBottomWinCommond = Publish<NottfiyBigWinShowEvent>;
using ShowBigWinCommand = Publish<ShowBigWinEvent>;
using BigWinQuickCommand = Publish<BigWinQuickEvent>;
using NotiffyUpdateFreeCommand = Publish<NottfiyBottomUpdateFreeEvent>;
using SpinTimeOutCommand = Publish<SpinTimeOutEvent>;
using TopBottomMoveDisappearCommand = Publish<TopBottomMoveDisappearEvent>;
using SpinFinishCommand = Publish<SpinFinishEvent>;
using SocialKillCommon = Publish<SocialKillEvent>;
using ResumeSpinCommond = Publish<ResumeSpinEvent>;
using NotiffyCBPlayingCommond = Publish<NotiffyCBPlayingEvent>;
using ShowLineCommand = Publish<ShowLineEvent>;
using HideSocialAvatarCommand = Publish<HideSocialAvatarEvent>;
using NotifyCbSyncAnimCommand = Publish<NotifyCbSyncAnimEvent>;
using ShowChatCommand = Publish<ShowChatEvent>;
using SpecialSoundCommand = Publish<SpecialSoundEvent>;

// Adds a part of the last answer's win to the turn's win, and lets the bottom bar roll it up.
struct AddTotalWin {
  AddTotalWinType type{};
  int winType = 0;
  std::int64_t addWin = 0;  // counts for CUSTOM_WIN; for the others only its size against the bet does
  float rollingTime = 0.6F;
  bool isBottomRolling = true, needFadeMusic = true;
};
class AddTotalWinCommand : public AbstractCommand {
 public:
  explicit AddTotalWinCommand(AddTotalWin win) : win_(win) {}

 protected:
  void OnExecute() override;

 private:
  AddTotalWin win_;
};

// Before a spin: the turn's win begins anew, unless a feature is still adding to it.
class ClearTotalWinCommand : public AbstractCommand {
  void OnExecute() override;
};

// Moves the machine on without an answer.
class RspNotifyCommonSpinCommand : public AbstractCommand {
 public:
  explicit RspNotifyCommonSpinCommand(RspNotifyCommonSpinEvent event) : event_(event) {}

 protected:
  void OnExecute() override;

 private:
  RspNotifyCommonSpinEvent event_;
};

// A jackpot was won and begins anew.
class ReSetJpCommand : public AbstractCommand {
 public:
  explicit ReSetJpCommand(int jpId) : jpId_(jpId) {}

 protected:
  void OnExecute() override;

 private:
  int jpId_;
};
