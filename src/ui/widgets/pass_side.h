#pragma once
// One side of a level in a pass: up to three rewards, and their state. Each can be pressed.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
}

class PassSide : public Component {
 public:
  struct State {
    bool isReady = false, isLocked = false, isDone = false;
  };
  void Show(const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);
  void Mark(State state);  // without rewards, no state is shown
  bool IsEmpty() const { return isEmpty_; }
  void Click(const std::function<void(int index)>& press);
  Node* Gift(int index) { return award->Child(index); }

 private:
  Element<Node> award{*this, "award"}, Ready{*this, "Ready"}, Lock{*this, "Lock"}, Done{*this, "Done"};
  bool isEmpty_ = true;
};
