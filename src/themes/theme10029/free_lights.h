#pragma once
// Lamps above the free games: each group that breaks lights one. A full row brings another spin.

#include "api/bases.h"
#include "engine/element.h"

namespace Theme10029 {

class FreeLights : public AbstractMonoController {
 public:
  void Begin(bool isGems);  // a spin
  void Collect(Vec3 from, int symbol) { StartRoutine(Fly(from, symbol)); }

 private:
  Elements<Node> waysLamps{*this, "freeCollectProgress{}", 3}, gemsLamps{*this, "free1CollectProgress{}", 4};
  Element<Node> ways{*this, "FreeProgress"}, gems{*this, "Free1Progress"}, spinsTarget{*this, "SpinsTarget"},
      flights{*this, "Flights"};
  bool isGems_ = false;
  int lit_ = 0, added_ = 0;

  Elements<Node>& Lamps() { return isGems_ ? gemsLamps : waysLamps; }
  void TurnOff();
  Task<> Fly(Vec3 from, int symbol);
  Task<> AddSpin();
};

}  // namespace Theme10029
