#pragma once

#include <vector>

#include "framework/command.h"
#include "slot/board/reel_cfg.h"

class SlotGame;

struct InitStartCfgEvent {
  std::vector<SlotStartSpinCfg> slotStartSpins;
};
struct SpinStartEvent {
  Ref<SlotGame> Slot;
};
struct ReelStartEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct ReelFallBottomEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct ReelFastFallBottomEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct ReelStopEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct SpinEndEvent {
  bool IsReEnter = false;
  Ref<SlotGame> Slot;
};
struct BoardShownEvent {
  int Board = 0;  // number of the board in its machine; 0: the base game's
};
struct ReelsRestEvent {};  // a board's reels have stopped; also sent by boards that send no other events
struct SplashShowEvent {
  int SplashValue = 0;
};
struct SplashHideEvent {
  int SplashValue = 0;
};
struct SplashEndEvent {
  int SplashValue = 0;
};
struct SpinTimeOutEvent {};
struct ShowLineEvent {
  int LineId = 0;
  bool IsShow = false;
  Ref<SlotGame> Slot;
};

// Commands that only send their event.
using InitStartCfgCommand = Publish<InitStartCfgEvent>;
using SpinStartCommand = Publish<SpinStartEvent>;
using ReelStartCommand = Publish<ReelStartEvent>;
using ReelFallBottomCommand = Publish<ReelFallBottomEvent>;
using ReelFastFallBottomCommand = Publish<ReelFastFallBottomEvent>;
using ReelStopCommand = Publish<ReelStopEvent>;
using SpinEndCommand = Publish<SpinEndEvent>;
using ReelsRestCommand = Publish<ReelsRestEvent>;
using SplashShowCommand = Publish<SplashShowEvent>;
using SplashHideCommand = Publish<SplashHideEvent>;
using SplashEndCommand = Publish<SplashEndEvent>;
using SpinTimeOutCommand = Publish<SpinTimeOutEvent>;
using ShowLineCommand = Publish<ShowLineEvent>;
