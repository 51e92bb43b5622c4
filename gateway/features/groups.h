#pragma once
// Splits the players into two groups at random, for features that exist in two versions. A player stays in the same
// group.

#include "gateway/features/features.h"

class Groups {
 public:
  // `name`: name of an event that sets the group, such as "gift group". So "gift group 1" moves the player to group 1.
  Groups(const FeatureHost& host, std::string name);
  int Of(const Player& player) const;  // returns the player's group, 0 or 1

  // If true, chance decides which of two versions of a feature a player gets. If false, all players are in group 0.
  inline static bool areDrawn = true;

 private:
  const FeatureHost host_;
  // name of the event in next_events.txt that sets the group; the group is also saved under this name
  const std::string name_;
};
