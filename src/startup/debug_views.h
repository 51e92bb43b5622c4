#pragma once
// Views for development builds: the last lines of the log, and the tree of nodes.

#include "engine/element.h"
#include "engine/ui.h"

class DebugView : public Component {
 public:
  void OnWake() override;
  void OnEnable() override { body->SetActive(true); }
  void OnDisable() override { body->SetActive(false); }
  void OnFrame() override;

 private:
  virtual std::string Text() const = 0;
  Element<Node> body{*this, "body"};
  Element<::Text> lines{*this, "lines"};
  double shownAt_ = 0;
};

class IngameDebugConsole : public DebugView {
  std::string Text() const override;
};
class RuntimeDebugInspector : public DebugView {
  std::string Text() const override;
};
