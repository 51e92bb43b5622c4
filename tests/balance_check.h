#pragma once
// Checks the balance: what the counters show, and what screens have yet to show, is together what the player has.

#include <cstdint>

class BalanceCheck {
 public:
  void Follow();  // each frame
  void Look();
  bool isExact = false;  // also check that each screen shows exactly the coins that were paid

 private:
  std::int64_t shown_ = 0, surplus_ = 0, forgotten_ = 0;
  double wrongSince_ = 0, heldSince_ = 0;
};
