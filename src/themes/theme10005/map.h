#pragma once
// The witch's way: 50 steps. On most lie six cards, and in eleven castles her orbs begin in places of their own.

#include "slot/machine/map_meter.h"
#include "themes/theme10005/define.h"

namespace Theme10005 {

msg::Sub<Slot2::TWitchMapInfo> Map();
bool IsStepWon();                                // and still to be played
std::int64_t GoldOf(int orb, std::int64_t bet);  // what a castle has begun pays more
Task<> PickCard(int drawn);                      // of the step that is being played

class WitchMeter : public MapMeter {
 public:
  WitchMeter()
      : MapMeter({.flies = "collection_fly",
                  .arrives = "collection_hit",
                  .lock = {"th10005_", "raise_lock", "raise_unlock"}},
                 "MeterOrb_10005", 2) {  // cards and a castle
    isClosedInTurn = true;
    way = 0.5F, waits = 0.8F;
  }
  Task<> Gather() {
    celebrates = NextPicture() == 0 ? 0.4F : 2.6F;  // a castle is announced longer than cards
    return Collect();
  }

 private:
  bool Collects(int symbol) const override { return IsOrb(symbol); }
  float Progress() const override;
  bool HasStep() const override { return IsStepWon(); }
  int NextPicture() const override { return IsBuilding(Map()->stage + 1); }
  void OpenMap(StageMapData data) override;
};

}  // namespace Theme10005
