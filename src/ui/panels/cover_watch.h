#pragma once

#include "api/base_classes.h"

// Sends SlotPauseEvent when a panel covers the lobby or the machine, and when the last such panel has closed. After
// that, the pop-ups of PopScene::InLobbyBack begin.
class CoverWatch : public AbstractMonoController {
 public:
  void OnLateFrame() override;  // before the frame is drawn

 private:
  bool wasCovered_ = false;
};
