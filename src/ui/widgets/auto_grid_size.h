#pragma once

#include "engine/ui/layout.h"

// Gives a grid square cells, whose size follows from its width and the number of its children.
class AutoGridSize : public Component {
 public:
  Ref<GridLayout> grid;      // without one: that on its node
  Ref<Node> parentRT;        // whose width is shared out; without one: its own node
  std::vector<float> rates;  // a cell's share of the width, for 1, 2 ... children; beyond them: an equal part
  std::function<void()> afterCalcCallback;

  void CalculateGridSize();
  void CopyFrom(const Component& other) override;
};
