#pragma once

#include "engine/node.h"

// Lets a tap on the visible boards press SPIN.
class ReelTaps : public Component {
  void OnStart() override;
  void OnFrame() override;

  Rect Boards() const;  // area of the visible boards; zero size: no board is visible
  Rect home_;
};
