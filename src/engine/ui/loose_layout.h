#pragma once

#include "engine/ui/layout.h"

// For screens whose real layout is missing: children that are all at the same position are spread out. Children with
// different positions stay where they are.
class LooseLayout : public LayoutGroup {
 public:
  void Arrange() override;
  Vec2 Preferred() const override { return node->Size(); }
};
