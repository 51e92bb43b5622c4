#pragma once

#include "api/base_classes.h"

// Holds back diamonds that a page is going to show. The player's balance contains them already, but counters show them
// only after their flight, or when the page is closed.
class PendingDiamonds : public AbstractMonoController {
 public:
  static void On(Node& page, std::int64_t diamonds);
  static std::int64_t Shown();  // the balance without held-back diamonds, for a counter that opens later
  void OnDestroy() override;

 private:
  void OnListenEvent() override;
  void Hold(std::int64_t diamonds);
  std::int64_t held_ = 0;
};
