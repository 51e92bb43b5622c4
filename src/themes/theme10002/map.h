#pragma once
// The map through the woods: 18 steps, four of them houses.

#include "slot/machine/map_meter.h"

namespace Theme10002 {

class RedcapMeter : public MapMeter {
 public:
  RedcapMeter()
      : MapMeter({.flightSound = "collect_fly", .lock = {"th10002_", "map_close", "map_open"}}, "MeterApple_10002",
                 // 2: number of pictures for the map's next step (a pie, or a house)
                 2) {
    isClosedInTurn = hidesMapIfLocked = true;
    soundDelay = swellTime, flightTime = 0.6F, fillDelay = 0.1F;
  }

 private:
  bool Collects(int symbol) const override;
  float Progress() const override;
  bool HasStep() const override;
  int NextPicture() const override;
  Ref<StageMap> OpenMap(StageMapData data) override;
  float Waits(bool flies) const override;
  void FillUpTo(float part) override;
  void OnFull() override;
};

}  // namespace Theme10002
