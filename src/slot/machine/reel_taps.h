#pragma once

#include "engine/node.h"

// Fits the area in which a tap presses SPIN to the visible boards.
class ReelTaps : public Component {
  void OnStart() override;
  void OnFrame() override;

  Rect Boards() const;  // area of the visible boards; zero size: no board is visible
  Rect home_;
};
