#pragma once

#include "slot/machine/map_meter.h"

namespace Theme10001 {

// The meter for coins. When it is full, the piggy moves one step on the map.
class UICollect_10001 : public MapMeter {
 public:
  UICollect_10001()
      : MapMeter({.arrivalSound = "coin_fly",
                  .full = "coin_collect",
                  .lock = {"th10001_", "collect_lock", "collect_unlock", "tip_show", "tip_out"}},
                 // 5: number of pictures for the map's next step (a box, or one of four buildings)
                 "CollectCoin_10001", 5) {
    tipSwings = true;
    fillDelay = 0.1F;
  }

 private:
  bool Collects(int symbol) const override;
  float Progress() const override;
  bool HasStep() const override;
  int NextPicture() const override;
  Ref<StageMap> OpenMap(StageMapData data) override;
  float Waits(bool flies) const override { return flies && IsFeatureNext() ? 1.2F : 0.3F; }
};

}  // namespace Theme10001
