#pragma once

#include "api/base_classes.h"

// Makes sure that the counters catch up with the balance. Normally, the page of a reward reveals its coins. If it never
// does, because it was closed or a reply was lost, this class reveals them as soon as nothing else happens.
class BalanceReconciler : public AbstractMonoController {
 public:
  static bool MayBeShown();
  static std::int64_t Forgotten() { return forgotten_; }  // total coins that no page has revealed

 protected:
  void OnInit() override;

 private:
  inline static std::int64_t forgotten_ = 0;
  int idle_ = 0;  // seconds for which no page could reveal the missing coins
};
