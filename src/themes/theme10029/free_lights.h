#pragma once
// Lamps above the reels in free games. Each group of symbols that breaks lights a lamp, and a full row of lamps adds a
// free spin.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/time.h"

namespace Theme10029 {

class FreeLights : public AbstractMonoController {
 public:
  void Begin(bool isGems);  // resets the lamps for a new spin
  void Collect(Vec3 from, int symbol) { StartRoutine(Fly(from, symbol)); }
  // Waits until all flying symbols have reached their lamps, and the free spins for full rows of lamps have been added.
  FrameWait Counted() const {
    return Until([this] { return done_ == flown_; });
  }

 private:
  Elements<Node> waysLamps{*this, "freeCollectProgress{}", 3}, gemsLamps{*this, "free1CollectProgress{}", 4};
  Element<Node> ways{*this, "FreeProgress"}, gems{*this, "Free1Progress"}, spinsTarget{*this, "SpinsTarget"},
      flights{*this, "Flights"};
  bool isGems_ = false;
  // Each group of symbols that breaks sends one symbol to a lamp. `flown_`: number of symbols that have started.
  // `done_`: number of symbols that have lit their lamp.
  int flown_ = 0, done_ = 0;
  // `lit_`: number of lamps that are lit. It can exceed a row, as a full row stays lit until its free spin is added.
  // `added_`: free spins added in this spin.
  int lit_ = 0, added_ = 0;

  Elements<Node>& Lamps() { return isGems_ ? gemsLamps : waysLamps; }
  void ShowLit();
  Task<> Fly(Vec3 from, int symbol);
  Task<> AddSpin();
};

}  // namespace Theme10029
