#pragma once

#include <string>

// What a hold-and-spin says of its spins.
inline std::string SpinsLeftWords(int left) {
  return left == 0 ? "LAST SPIN" : std::to_string(left) + (left == 1 ? " SPIN LEFT" : " SPINS LEFT");
}
