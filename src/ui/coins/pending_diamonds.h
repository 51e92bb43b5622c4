#pragma once

#include "api/base_classes.h"

// Holds back diamonds that a page is about to show. The server has already added them to the player's balance. The
// balance on the screen shows them only after they have flown there from the page, or when the page is closed.
class PendingDiamonds : public AbstractMonoController {
 public:
  static void On(Node& page, std::int64_t diamonds);
  static std::int64_t Shown();  // the balance to show: without the diamonds that are held back
  void OnDestroy() override;

 private:
  void OnListenEvent() override;
  void Hold(std::int64_t diamonds);
  std::int64_t held_ = 0;
};
