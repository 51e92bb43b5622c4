#pragma once

#include "engine/ui/layout.h"

// A stand-in for a real screen's layout: spreads out children that are at the same position. Children with positions of
// their own stay.
class LooseLayout : public LayoutGroup {
 public:
  void Arrange() override;
  Vec2 Preferred() const override { return node->Size(); }
};
