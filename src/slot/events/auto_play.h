#pragma once

#include "framework/command.h"

struct AutoSpinEvent {
  bool bAutoSpin = false;
};
struct AutoSpinTrigCompleteEvent {};
struct AutoSpinTimesEvent {
  int iTimes = 0;
};
struct NormalAutoSpinTimesEvent {
  int iTimes = 0;
  bool isLoop = false;
};

// Commands that only send their event.
using AutoSpinCommnad = Publish<AutoSpinEvent>;
