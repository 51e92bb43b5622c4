#pragma once
// The tigers' map: 33 steps, six of them castles and the others small slot machines.

#include "slot/machine/map_meter.h"
#include "themes/theme10004/define.h"

namespace Theme10004 {

// Seconds for which the machine waits while symbols fly to a meter. The flight itself takes longer.
constexpr float kMeterFlightTime = 0.3F;

int NextStep();
WildKind WildsNext();             // the kind of wilds in the next castle's free games
std::string WildsAt(int castle);  // returns a text such as "2x-5x WILDS"

class TigerMeter : public MapMeter {
 public:
  TigerMeter()
      : MapMeter({.flightSound = "collection_fly",
                  .arrivalSound = "collection_hit",
                  .lock = {"th10004_", "collect_lock", "collect_unlock", "tip_show", "tip_out"}},
                 // 2: number of pictures for the map's next step (a small slot machine, or a castle)
                 "MeterTiger_10004", 2) {
    flightTime = 0.6F, tipStays = 3;
  }
  // Moves the figure on the map to the next step. The map stays open.
  Task<> LeadOn();

 private:
  bool Collects(int symbol) const override;
  float Progress() const override;
  bool HasStep() const override;
  int NextPicture() const override;
  Ref<StageMap> OpenMap(StageMapData data) override;
  float Waits(bool flies) const override { return flies ? kMeterFlightTime : 0; }
  void OnFull() override {}
};

}  // namespace Theme10004
