#pragma once

#include "engine/node.h"

// Keeps the interface as wide as its design, in the middle of a wide screen, so that buttons at its edges stay near the
// rest. Images across its whole width are extended to the edges of the screen.
class Column : public Component {
 public:
  float Beside() const { return -node->sizeDelta.x / 2; }  // free width on each side
  void Fit();                                              // follows the screen's size; called in each frame
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
};

// A list that gets wider, with more columns, in a window that is wider than a phone's screen.
class Widened : public Component {
 public:
  float wide = 0;  // its width in such a window
  void Fit();      // follows the window's size; called in each frame
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
  void CopyFrom(const Component& other) override;

 private:
  std::optional<float> narrow_;  // sizeDelta.x in a narrow window
};
