#pragma once

#include "api/bases.h"

// Rewards show their coins themselves. What never gets to it, because its screen was left or an answer was lost, comes
// once nothing else goes on.
class BalanceWatch : public AbstractMonoController {
 public:
  static bool MayBeShown();

 protected:
  void OnInit() override;

 private:
  int idle_ = 0;  // seconds
};
