#pragma once
// The way through the woods: 18 steps, of which four are houses.

#include "slot/machine/map_meter.h"

namespace Theme10002 {

class RedcapMeter : public MapMeter {
 public:
  RedcapMeter()
      : MapMeter({.flies = "collect_fly", .full = "collect_full", .lock = {"th10002_", "map_close", "map_open"}},
                 "MeterApple_10002", 2) {  // a pie and a house
    isClosedInTurn = true;
    celebrates = 2;
  }

 private:
  bool Collects(int symbol) const override;
  float Progress() const override;
  bool HasStep() const override;
  int NextPicture() const override;
  void OpenMap(StageMapData data) override;
};

Task<> ShowNewSkill();  // the next house on the map, for a moment

}  // namespace Theme10002
