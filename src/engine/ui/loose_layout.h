#pragma once

#include "engine/ui/layout.h"

// For screens without a real layout: spreads out children that are all at the same position.
class LooseLayout : public LayoutGroup {
 public:
  void Arrange() override;
  Vec2 Preferred() const override { return node->Size(); }
};
