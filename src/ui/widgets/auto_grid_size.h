#pragma once

#include "engine/ui/layout.h"

// Gives a grid square cells, whose size follows from its width and the number of its children.
class AutoGridSize : public Component {
 public:
  Ref<GridLayout> grid;      // null: the one on this node
  Ref<Node> parentRT;        // the node whose width is divided; null: this one
  std::vector<float> rates;  // a cell's share of the width, for 1, 2 ... children; for more children: equal shares
  std::function<void()> afterCalcCallback;

  void CalculateGridSize();
  void CopyFrom(const Component& other) override;
};
