#pragma once
// Checks that the coins on the screen are the player's balance. Wins that the game hasn't shown yet are left out.

#include <cstdint>

class BalanceCheck {
 public:
  void Follow();  // Call this in each frame, so that Look allows time for pages that still add coins to the balance.
  void Look();
  bool isExact = false;  // true if screens must show exactly as many coins as were paid

 private:
  std::int64_t shown_ = 0, surplus_ = 0, forgotten_ = 0;
  double wrongSince_ = 0, heldSince_ = 0;
};
