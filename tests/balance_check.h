#pragma once
// What the counters say and what screens are still to show are together what the player has.

#include <cstdint>

class BalanceCheck {
 public:
  void Follow();  // each frame
  void Look();
  bool isExact = false;  // each screen shows just what it was paid for

 private:
  std::int64_t shown_ = 0, surplus_ = 0, forgotten_ = 0;
  double wrongSince_ = 0, heldSince_ = 0;
};
