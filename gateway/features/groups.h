#pragma once
// Splits the players into two groups, for features that are shown in two ways. A player's group is drawn when it is
// needed for the first time, and then stays the same.

#include "gateway/features/features.h"

class Groups {
 public:
  // `name` is also an event that sets the group: "gift group 1".
  Groups(const FeatureHost& host, std::string name);
  int Of(const Player& player) const;  // 0 or 1

  inline static bool areDrawn = true;  // false: all players are in group 0, except after that event

 private:
  const FeatureHost host_;
  const std::string name_;  // name of the saved number
};
