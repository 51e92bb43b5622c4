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

// A list that has more columns in a window that is wider than a phone's screen.
class Widened : public Component {
 public:
  float wide = 0;  // its width there, when the window has room for it
  void Fit();      // follows the window; runs by itself in each frame
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
  void CopyFrom(const Component& other) override;

 private:
  std::optional<float> narrow_;  // `sizeDelta.x` elsewhere
};
