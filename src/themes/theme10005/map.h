#pragma once
// The witch's way: 50 steps. On most lie six cards, and in eleven castles her orbs begin in places of their own.

#include "slot/machine/map_meter.h"
#include "themes/theme10005/define.h"

namespace Theme10005 {

msg::Sub<Slot2::TWitchMapInfo> Map();
bool IsStepWon();                                // and still to be played
std::int64_t GoldOf(int orb, std::int64_t bet);  // what a castle has begun pays more

class WitchMeter : public MapMeter {
 public:
  WitchMeter()
      : MapMeter({.flies = "collection_fly",
                  .arrives = "collection_hit",
                  .lock = {"th10005_", "raise_lock", "raise_unlock"}},
                 "MeterOrb_10005", 2) {  // cards and a castle
    isClosedInTurn = true;
    way = 0.5F, tipStays = 3;
  }
  Task<> Collect() override;
  Task<> PickCard(int drawn);  // of the step that is being played; then the map goes

 private:
  bool Collects(int symbol) const override { return IsOrb(symbol); }
  float Progress() const override;
  bool HasStep() const override { return IsStepWon(); }
  int NextPicture() const override { return IsBuilding(Map()->stage + 1); }
  Ref<StageMap> OpenMap(StageMapData data) override;
  float Waits(bool flies) const override { return flies && IsFeatureNext() ? 0.8F : 0; }
};

}  // namespace Theme10005
