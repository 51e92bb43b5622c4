#pragma once

#include "api/bases.h"

// Tells when a panel covers the lobby or the machine, and when the last one has gone (SlotPauseEvent). Then the pop-ups
// that belong to that moment begin.
class CoverWatch : public AbstractMonoController {
 public:
  void OnLateFrame() override;  // before the frame is drawn

 private:
  bool wasCovered_ = false;
};
