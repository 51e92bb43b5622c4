#pragma once

#include "engine/element.h"

// Buttons of developers. Each has one state or several, which a press goes through.
struct DevButton {
  enum class Caption { OfNext, OfLast };  // it names what the next press does, or what the last one did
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
