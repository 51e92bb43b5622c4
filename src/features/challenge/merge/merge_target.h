#pragma once

#include "api/bases.h"
#include "engine/element.h"

namespace PlatEvent {
struct TMergeTarget;
}

// An order: what it wants, and what it pays.
class MergeTarget : public AbstractMonoController {
 public:
  msg::Sub<PlatEvent::TMergeTarget> data;
  std::vector<std::int32_t> collectPos;  // the cells that it would take
  std::function<void()> collect;

  void Fill(const msg::Sub<PlatEvent::TMergeTarget>& order);
  // Looks for its things on the board; true when all of them are there.
  bool CheckTarget();
  void HideButton() { collectBtn->Show(false); }

 private:
  void OnListenButton() override {
    collectBtn->Click([this] { collect(); });
  }
  Element<Node> Content{*this, "Content"}, Ready{*this, "Ready"}, Reward{*this, "Reward"};
  Element<Text> Txt{*this, "Txt"};
  Element<Button> collectBtn{*this, "collectBtn"};
  Prototype<Node> MergeItemNode{*this, "MergeItemNode"};
  std::vector<Ref<Node>> objects_;
};
