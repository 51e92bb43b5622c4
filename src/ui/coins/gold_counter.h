#pragma once

#include "engine/node.h"

// Marks the place where a page shows the player's coins. Coins fly there.
class GoldCounter : public Component {
 public:
  static Ref<GoldCounter> InSight(const Node& from);  // the uppermost one that isn't covered; null if all are
  Vec3 Place() const;
};
