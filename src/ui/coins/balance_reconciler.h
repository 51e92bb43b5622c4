#pragma once

#include "api/base_classes.h"

// Adds coins to the shown balance that no page has added, because the page was closed or a reply was lost.
class BalanceReconciler : public AbstractMonoController {
 public:
  static bool MayBeShown();
  // number of coins that this class has added to the shown balance, because no page has shown them
  static std::int64_t Forgotten() { return forgotten_; }

 protected:
  void OnInit() override;

 private:
  inline static std::int64_t forgotten_ = 0;
  // for how many seconds the shown balance has been too low, while no page is open that may still add the missing coins
  int idle_ = 0;
};
