#pragma once
// The factors for the coins that the player gets for a new level. One comes from the level, the other from the VIP
// tier.

#include <string>

struct LevelBonus {
  float ofLevel = 1, ofTier = 1;

  static LevelBonus Own();
  std::string Total() const;  // the product of both factors, with at most one decimal
};
