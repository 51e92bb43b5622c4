#pragma once
// Multipliers for the coins of a new level, from the player's level and VIP tier.

#include <string>

struct LevelBonus {
  float ofLevel = 1, ofTier = 1;

  static LevelBonus Own();
  std::string Total() const;  // with one decimal at most
};
