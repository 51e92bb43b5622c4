#pragma once

#include "api/base_classes.h"

// Corrects the shown balance if coins are missing: a page was closed too early, or a reply was lost.
class BalanceReconciler : public AbstractMonoController {
 public:
  static bool MayBeShown();
  // Returns how many missing coins this class has added to the shown balance.
  static std::int64_t Forgotten() { return forgotten_; }

 protected:
  void OnInit() override;

 private:
  inline static std::int64_t forgotten_ = 0;
  // for how many seconds coins have been missing from the shown balance, while no page could add them
  int idle_ = 0;
};
