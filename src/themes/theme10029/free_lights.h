#pragma once
// Lamps above the free games: each group that breaks lights one. A full row brings another spin.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/time.h"

namespace Theme10029 {

class FreeLights : public AbstractMonoController {
 public:
  void Begin(bool isGems);  // resets the lamps for a new spin
  void Collect(Vec3 from, int symbol) { StartRoutine(Fly(from, symbol)); }
  FrameWait Counted() const {  // waits until all pieces have arrived, and all won spins are counted
    return Until([this] { return done_ == flown_; });
  }

 private:
  Elements<Node> waysLamps{*this, "freeCollectProgress{}", 3}, gemsLamps{*this, "free1CollectProgress{}", 4};
  Element<Node> ways{*this, "FreeProgress"}, gems{*this, "Free1Progress"}, spinsTarget{*this, "SpinsTarget"},
      flights{*this, "Flights"};
  bool isGems_ = false;
  int flown_ = 0, done_ = 0;  // pieces that have started to fly, and pieces that have arrived
  int lit_ = 0, added_ = 0;   // lit lamps, including those of the next row; spins added so far

  Elements<Node>& Lamps() { return isGems_ ? gemsLamps : waysLamps; }
  void ShowLit();
  Task<> Fly(Vec3 from, int symbol);
  Task<> AddSpin();
};

}  // namespace Theme10029
