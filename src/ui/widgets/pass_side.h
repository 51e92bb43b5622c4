#pragma once
// The rewards of one level of a pass: up to three, with a mark for their state.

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
  // shows whether the rewards are locked, collected and so on; without rewards, nothing is shown
  void Mark(State state);
  bool IsEmpty() const { return isEmpty_; }
  void Click(const std::function<void(int index)>& press);
  Node* Gift(int index) { return award->Child(index); }

 private:
  Element<Node> award{*this, "award"}, Ready{*this, "Ready"}, Lock{*this, "Lock"}, Done{*this, "Done"};
  bool isEmpty_ = true;
};
