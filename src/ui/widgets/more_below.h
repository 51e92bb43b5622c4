#pragma once

#include "engine/element.h"

// Shows an arrow below a list, until the player has scrolled to the list's end.
//
//   list->node->GetOrAdd<MoreBelow>()->arrow = arr.Get();
class MoreBelow : public Component {
 public:
  Ref<Node> arrow;

  void OnLateFrame() override {
    constexpr float kTolerance = 8;
    const ScrollView& list = *list_;
    const float hidden = list.content->Size().y - node->Size().y;
    if (arrow) arrow->SetActive(hidden > kTolerance && list.VerticalPosition() * hidden > kTolerance);
  }

 private:
  Element<ScrollView> list_{*this};
};
