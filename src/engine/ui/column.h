#pragma once

#include "engine/node.h"

// Keeps the interface as wide as on a phone, in the middle of a wide screen. Background images are extended to the
// edges.
class Column : public Component {
 public:
  float Beside() const { return -node->sizeDelta.x / 2; }  // free width on each side
  void Fit();  // adapts the width to the screen's size; called in each frame
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
};

// A list that gets wider, and shows more columns, if the window is wider than a phone's screen.
class Widened : public Component {
 public:
  float wide = 0;  // the list's width in a wide window
  void Fit();      // adapts the list to the window's size; called in each frame
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
  void CopyFrom(const Component& other) override;

 private:
  // The list's original sizeDelta.x, which it gets back in a narrow window.
  std::optional<float> narrow_;
};
