#pragma once
// The player gets coins for each new level. Two factors increase them: one for the level, and one for the VIP tier.

#include <string>

struct LevelBonus {
  float ofLevel = 1, ofTier = 1;

  static LevelBonus Own();
  std::string Total() const;  // the product of both factors, with at most one decimal
};
