#pragma once

#include "api/balance.h"
#include "api/base_classes.h"
#include "framework/command.h"

// Leaves new diamonds out of the shown balance until their flight to the balance has ended.
class PendingDiamonds : public AbstractMonoController {
 public:
  static void On(Node& page, std::int64_t diamonds);
  static std::int64_t Shown();  // the balance to show: without the diamonds that are held back
  // Leaves out the diamonds of a reward whose page opens later. 0: none.
  static void Reserve(std::int64_t diamonds);
  static std::int64_t Unreserved();  // the balance without reserved diamonds, but with those that pages hold back
  void OnDestroy() override;

 private:
  void OnListenEvent() override;
  void Hold(std::int64_t diamonds);
  std::int64_t held_ = 0;
};

using DiamondChangeCommand = Publish<DiamondChangeEvent>;
