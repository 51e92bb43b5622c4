#pragma once

#include "engine/node.h"

// Where a tap on the reels is one on the spin button. The base game has a place for it; a feature may have more boards,
// or larger ones, and move them.
class ReelTaps : public Component {
  void OnStart() override;
  void OnFrame() override;

  Rect Boards() const;  // as the place's parent sees them; none: no size
  Rect home_;
};
