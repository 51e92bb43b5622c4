#pragma once

#include "engine/ui/layout.h"

// Stands in for the layout that a real screen would have: spreads out children that lie on top of each other. Children
// that somebody has placed stay where they are.
class LooseLayout : public LayoutGroup {
 public:
  void Arrange() override;
  Vec2 Preferred() const override { return node->Size(); }
};
