#pragma once

#include "engine/node.h"

// Marks the element on which a page shows the player's coins. Flying coins end there.
class GoldCounter : public Component {
 public:
  static Ref<GoldCounter> InSight(const Node& from);  // the topmost counter that isn't covered; null if all are covered
  Vec3 Place() const;
};
