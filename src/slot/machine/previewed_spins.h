#pragma once

#include "engine/time.h"
#include "slot/machine/reel_spins.h"

// A base game in which STOP works again once the preview (an effect that announces a very good result) is over.
class PreviewedSpins : public BaseSpins {
 protected:
  Task<> Result(StepContext now) override {
    previewEnd_ = Time::Now() + previewDelay;
    return BaseSpins::Result(now);
  }
  bool AllowsQuickStop() const override { return !HasPreview() || Time::Now() >= previewEnd_; }

 private:
  double previewEnd_ = 0;  // game time
};
