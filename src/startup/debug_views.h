#pragma once
// Views for development builds, which are shown over the game: one shows the last lines of the log, the other the tree
// of nodes.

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
