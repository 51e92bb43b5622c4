#pragma once

#include "ui/panels/child_node_listener.h"

// Watches the level on which nearly all screens stand: when the last one has gone, a paused machine goes on, and the
// pop-ups that belong to that moment begin.
class SystemUIListener : public ChildNodeListener {
 protected:
  void HandleChildNodeAdded() override;
  void HandleChildNodeRemoved() override;

 private:
  void LookInGame(int count, int before);
  int _lastCount = 0;  // of the children at the last look
};
