#pragma once

#include "api/base_classes.h"

// Makes sure that the shown balance catches up. Rewards show their coins themselves. If one never does, because its
// page was closed or a reply was lost, the coins are shown once nothing else happens.
class BalanceReconciler : public AbstractMonoController {
 public:
  static bool MayBeShown();
  static std::int64_t Forgotten() { return forgotten_; }  // total coins that no reward has shown

 protected:
  void OnInit() override;

 private:
  inline static std::int64_t forgotten_ = 0;
  int idle_ = 0;  // seconds
};
