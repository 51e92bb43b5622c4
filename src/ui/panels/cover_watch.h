#pragma once

#include "api/base_classes.h"

// Sends SlotPauseEvent when a panel covers the lobby or the machine, and when the last such panel has closed. After the
// last one, the pop-ups for this moment (PopScene::InLobbyBack) begin.
class CoverWatch : public AbstractMonoController {
 public:
  void OnLateFrame() override;  // checks the panels before each frame is drawn

 private:
  bool wasCovered_ = false;
};
