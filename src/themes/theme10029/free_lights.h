#pragma once
// Lamps above the reels in free games. A full row of lamps wins a free spin.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/time.h"

namespace Theme10029 {

class FreeLights : public AbstractMonoController {
 public:
  void Begin(bool isGems);  // turns all lights off for a new spin; `isGems`: the kind of free games
  void Collect(Vec3 from, int symbol) { StartRoutine(Fly(from, symbol)); }
  // Waits until all flying symbols have arrived, and the won free spins are added.
  FrameWait Counted() const {
    return Until([this] { return done_ == flown_; });
  }

 private:
  Elements<Node> waysLamps{*this, "freeCollectProgress{}", 3}, gemsLamps{*this, "free1CollectProgress{}", 4};
  Element<Node> ways{*this, "FreeProgress"}, gems{*this, "Free1Progress"}, spinsTarget{*this, "SpinsTarget"},
      flights{*this, "Flights"};
  bool isGems_ = false;
  // Number of symbols that have started to fly to the lamps, and of symbols that have arrived.
  int flown_ = 0, done_ = 0;
  // Number of lit lamps, and number of free spins that were added in this spin.
  int lit_ = 0, added_ = 0;

  Elements<Node>& Lamps() { return isGems_ ? gemsLamps : waysLamps; }
  void ShowLit();
  Task<> Fly(Vec3 from, int symbol);
  Task<> AddSpin();
};

}  // namespace Theme10029
