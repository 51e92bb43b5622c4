#pragma once

#include "api/bases.h"

// Rewards show their coins themselves. What never gets to it, because its screen was left or an answer was lost, comes
// once nothing else goes on.
class BalanceWatch : public AbstractMonoController {
 public:
  static bool MayBeShown();
  static std::int64_t Forgotten() { return forgotten_; }  // by now: what no screen has shown

 protected:
  void OnInit() override;

 private:
  inline static std::int64_t forgotten_ = 0;
  int idle_ = 0;  // seconds
};
