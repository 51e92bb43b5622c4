#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

namespace PlatEvent {
struct TMergeTarget;
}

// An order: the items that the player has to hand in, and the reward for them.
class MergeTarget : public AbstractMonoController {
 public:
  msg::Sub<PlatEvent::TMergeTarget> data;
  std::vector<std::int32_t> collectPos;  // cells of the board with the items that the player will hand in
  std::function<void()> collect;

  void Fill(const msg::Sub<PlatEvent::TMergeTarget>& order);
  // Searches the board for the order's items. True if all of them are there.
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
