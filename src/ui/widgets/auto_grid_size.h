#pragma once

#include "engine/ui/layout.h"

// Makes the cells of a grid square. Their size depends on the grid's width and on the number of its children.
class AutoGridSize : public Component {
 public:
  Ref<GridLayout> grid;  // if null, the grid on this node is used
  Ref<Node> parentRT;    // the node whose width the cells share; if null, this node
  // `rates[n]`: a cell's part of the width if there are n + 1 cells. Without an entry, the cells share the whole width.
  std::vector<float> rates;
  std::function<void()> afterCalcCallback;

  void CalculateGridSize();
  void CopyFrom(const Component& other) override;
};
