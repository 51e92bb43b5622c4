#pragma once

#include "engine/input.h"
#include "engine/ui/graphic.h"

// Hides its node when the player taps outside of the node's background.
class TouchAutoClose : public Component {
 public:
  Ref<Image> Bg;  // the background; if null, the image on this node

  void OnWake() override {
    if (!Bg) Bg = node->Get<Image>();
  }
  void OnFrame() override {
    const auto touches = Input::Touches();
    if (touches.empty() || touches[0].phase != TouchPhase::Ended || !Bg) return;
    if (!Bg->node->LocalRect().Contains(Input::ScreenToLocal(*Bg->node, touches[0].position))) node->SetActive(false);
  }
};
