#pragma once

#include "engine/node.h"

// Fits the area in which a tap presses SPIN to the visible boards. In the base game, the area is as in the layout. A
// feature may have more or larger boards, and move them.
class ReelTaps : public Component {
  void OnStart() override;
  void OnFrame() override;

  Rect Boards() const;  // area of the visible boards, in the parent's units; zero size: no board is visible
  Rect home_;
};
