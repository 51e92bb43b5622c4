#pragma once
// What the counters say and what screens are still to show are together what the player has.

#include <cstdint>

class BalanceCheck {
 public:
  void Follow();  // each frame
  void Look();

 private:
  std::int64_t shown_ = 0;
  double wrongSince_ = 0, heldSince_ = 0;
};
