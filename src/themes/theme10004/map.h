#pragma once
// The tigers' way: 33 steps from small slot machine to small slot machine, with six castles.

#include "slot/machine/map_meter.h"
#include "themes/theme10004/define.h"

namespace Theme10004 {

constexpr float kMeterFlies = 0.3F;  // seconds, until the machine goes on

int NextStep();
WildKind WildsNext();             // the castle there plays with them
std::string WildsAt(int castle);  // in words

class TigerMeter : public MapMeter {
 public:
  TigerMeter()
      : MapMeter({.flies = "collection_fly",
                  .arrives = "collection_hit",
                  .lock = {"th10004_", "collect_lock", "collect_unlock", "tip_show", "tip_out"}},
                 "MeterTiger_10004", 2) {  // a small slot machine and a castle
    way = 0.6F, tipStays = 3;
  }
  Task<> LeadOn();  // once it is full; the map stays below what follows

 private:
  bool Collects(int symbol) const override { return symbol == kTiger; }
  float Progress() const override;
  bool HasStep() const override;
  int NextPicture() const override;
  Ref<StageMap> OpenMap(StageMapData data) override;
  float Waits(bool flies) const override { return flies ? kMeterFlies : 0; }
  void IsFull() override {}
};

}  // namespace Theme10004
