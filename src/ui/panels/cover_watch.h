#pragma once

#include "api/base_classes.h"

// Sends SlotPauseEvent when a panel covers the lobby or the machine, and when no panel covers it any more.
class CoverWatch : public AbstractMonoController {
 public:
  void OnLateFrame() override;  // checks the panels before each frame is drawn

 private:
  bool wasCovered_ = false;
};
