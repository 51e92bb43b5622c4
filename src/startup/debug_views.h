#pragma once
// What development builds show over the game: the log's latest lines, or the nodes that are there.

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
