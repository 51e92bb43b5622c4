#pragma once

// Rewards show their coins themselves. What never gets to it, because its page was left or the connection broke, is let
// go: the counters catch up.
class BalanceWatch {
 public:
  // Asked again and again. `isBusy`: somebody may still show what is held.
  void Look(bool isBusy);

 private:
  double since_ = 0;
};
