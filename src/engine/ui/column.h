#pragma once

#include "engine/node.h"

// As wide as the design, in the middle of a wide screen: what stands at its edges stays near all else. Images that
// reach across it go on beside it, to the edges of the screen.
class Column : public Component {
 public:
  float Beside() const { return -node->sizeDelta.x / 2; }  // the room there, on each side
  void Fit();                                              // follows the screen; runs by itself in each frame
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
};
