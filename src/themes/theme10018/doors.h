#pragma once
// The two doors above the reels, which wilds open, and the lamps that count won free games.

#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/bet_lock.h"

class SlotGame;

namespace Theme10018 {

class Doors : public AbstractMonoController {
 public:
  void Lay();
  void ShowAtOnce();
  Task<> CloseAgain();              // closes the doors when the free games are over
  Task<> Collect(SlotGame& board);  // lets the last spin's wilds fly to the doors, and then opens them further
  void ShowLamps();

 private:
  static constexpr int kLamps = 5;
  Element<Node> doorLeft{*this, "DoorLeft"}, doorRight{*this, "DoorRight"}, collectLock{*this, "CollectLock"},
      collectTip{*this, "CollectTip"}, gate{*this, "Gate"};
  Elements<Node> lamps{*this, "Lamp{}", kLamps};
  Element<Button> collectButton{*this, "CollectButton"};

  float Place() const;  // distance of each door from the middle, according to the server
  Task<> Follow();
  float shown_ = 0;
};

}  // namespace Theme10018
