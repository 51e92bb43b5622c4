#pragma once
// A map with 50 steps. Eleven steps are castles, which begin respins. At all other steps, the player picks a card.

#include "slot/machine/map_meter.h"
#include "themes/theme10005/define.h"

namespace Theme10005 {

msg::Sub<Slot2::TWitchMapInfo> Map();
bool IsStepWon();  // true: the current bonus was won on the map
// Returns what an orb (a symbol with a prize) pays, in coins.
std::int64_t GoldOf(int orb, std::int64_t bet);

class WitchMeter : public MapMeter {
 public:
  WitchMeter()
      : MapMeter({.flightSound = "collection_fly",
                  .arrivalSound = "collection_hit",
                  .lock = {"th10005_", "raise_lock", "raise_unlock"}},
                 // 2: number of pictures for the map's next step (cards, or a castle)
                 "MeterOrb_10005", 2) {
    isClosedInTurn = true;
    swellTime = 0, flightTime = 0.5F, fillDelay = 0.3F, tipStays = 3;
  }
  Task<> Collect() override;
  // Lets the player pick a card, and then closes the map. `drawn`: index of the prize that the server has chosen.
  Task<> PickCard(int drawn);

 private:
  bool Collects(int symbol) const override { return IsOrb(symbol); }
  float Progress() const override;
  bool HasStep() const override { return IsStepWon(); }
  int NextPicture() const override { return IsBuilding(Map()->stage + 1); }
  Ref<StageMap> OpenMap(StageMapData data) override;
  float Waits(bool flies) const override { return flies && IsFeatureNext() ? 0.8F : 0; }
};

}  // namespace Theme10005
