#pragma once
// Lamps above the free games: each group that breaks lights one. A full row brings another spin.

#include "api/bases.h"
#include "engine/element.h"
#include "engine/time.h"

namespace Theme10029 {

class FreeLights : public AbstractMonoController {
 public:
  void Begin(bool isGems);  // a spin
  void Collect(Vec3 from, int symbol) { StartRoutine(Fly(from, symbol)); }
  FrameWait Counted() const {  // all that he has won there is seen
    return Until([this] { return done_ == flown_; });
  }

 private:
  Elements<Node> waysLamps{*this, "freeCollectProgress{}", 3}, gemsLamps{*this, "free1CollectProgress{}", 4};
  Element<Node> ways{*this, "FreeProgress"}, gems{*this, "Free1Progress"}, spinsTarget{*this, "SpinsTarget"},
      flights{*this, "Flights"};
  bool isGems_ = false;
  int flown_ = 0, done_ = 0;  // pieces
  int lit_ = 0, added_ = 0;   // lamps, also those of the next row; spins

  Elements<Node>& Lamps() { return isGems_ ? gemsLamps : waysLamps; }
  void ShowLit();
  Task<> Fly(Vec3 from, int symbol);
  Task<> AddSpin();
};

}  // namespace Theme10029
