#pragma once

#include "engine/element.h"

// A developers' button. Each press runs the action of its state, and goes to the next state.
struct DevButton {
  // OfNext: the button's caption names the action of the next press; OfLast: that of the last press
  enum class Caption { OfNext, OfLast };
  struct State {
    const char* caption;
    void (*act)();
  };
  std::vector<State> states;
  Caption caption = Caption::OfNext;
};

class UIButtonFactory : public Component {
 public:
  void Create(const DevButton& button);

 private:
  Prototype<Button> pbButton{*this, "pbButton"};
  Element<Node> Buttons{*this, "Buttons/Rows"};
};
