#pragma once
// Rewards show their coins themselves. One that never gets to it, because its page was left or the connection broke,
// leaves them out: whoever shows the balance catches up.

#include <cstdint>

#include "engine/time.h"

class BalanceWatch {
 public:
  // Asked again and again. `isHeld`: somebody may still show what is missing.
  bool IsLate(std::int64_t shown, std::int64_t balance, bool isHeld) {
    constexpr double kPatience = 3;  // seconds
    if (shown == balance || isHeld)
      since_ = 0;
    else if (since_ == 0)
      since_ = Time::RealNow();
    return since_ != 0 && Time::RealNow() - since_ > kPatience;
  }

 private:
  double since_ = 0;
};
