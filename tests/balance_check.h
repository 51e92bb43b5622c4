#pragma once
// Checks that no coins are lost or added on the way to the screen: the amount that the counters show and the gains that
// are still to be shown must add up to the player's balance.

#include <cstdint>

class BalanceCheck {
 public:
  void Follow();  // called in each frame
  void Look();
  bool isExact = false;  // true: also checks that each screen shows exactly the coins that were paid

 private:
  std::int64_t shown_ = 0, surplus_ = 0, forgotten_ = 0;
  double wrongSince_ = 0, heldSince_ = 0;
};
