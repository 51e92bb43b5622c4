#pragma once

#include "api/base_classes.h"

// Makes sure that the shown balance catches up with the player's real balance. Normally, the page of a reward adds its
// coins to the shown balance. If it never does, because it was closed or a reply was lost, this class adds them as soon
// as nothing else happens.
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
