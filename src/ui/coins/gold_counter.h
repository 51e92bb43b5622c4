#pragma once

#include "engine/node.h"

// Marks where a screen shows the player's coins: there they fly.
class GoldCounter : public Component {
 public:
  static Ref<GoldCounter> InSight(const Node& from);  // none while something covers them all
  Vec3 Place() const;
};
