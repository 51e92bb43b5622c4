#pragma once
// By what the coins of a new level are multiplied: his level, and his VIP tier.

#include <string>

struct LevelBonus {
  float ofLevel = 1, ofTier = 1;

  static LevelBonus Own();
  std::string Total() const;  // with one decimal at most
};
