#pragma once
// Some things are shown in two ways: half of the players see the one, half the other. Chance decides when it is first
// asked, and then it stays so.

#include "gateway/features/features.h"

class Groups {
 public:
  // The name is also that of a wish: "gift group 1".
  Groups(const FeatureHost& host, std::string name);
  int Of(const Player& player) const;  // 0 or 1

  inline static bool areDrawn = true;  // else all are in the group 0 who have not wished for the other one

 private:
  const FeatureHost host_;
  const std::string name_;  // of a note
};
