#pragma once
// Hear when a node gains or loses children. Several that come or go in one frame are told once.

#include "api/game_app.h"
#include "engine/node.h"
#include "engine/notice.h"

class ChildNodeWatcher : public Component {
 public:
  Notice<> OnChildNodeAdded, OnChildNodeRemoved;

  void OnWake() override { childCount = node->ChildCount(); }
  void OnFrame() override;

 private:
  int childCount = 0;
};

// Also told of a removal when a panel takes back its wish that the machine pauses.
class ChildNodeListener : public Component, public IController {
 public:
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  void OnWake() override;

 protected:
  virtual void HandleChildNodeAdded() {}
  virtual void HandleChildNodeRemoved() {}
};
