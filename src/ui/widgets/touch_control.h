#pragma once
// A touch area that reports where a finger is, and a button for such an area, which also passes presses on to it.

#include "engine/ui/controls.h"

class TouchControl : public Component, public PointerDownHandler, public PointerUpHandler, public DragHandler {
 public:
  std::function<void(Vec2 local)> DownCallback, DragCallback, UpCallback;
  bool isDrag = false;  // from the first drag until the finger is lifted

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
};

class ScrollRectButton : public Button {
 public:
  void OnWake() override { scrollRect = node->GetAbove<TouchControl>(); }
  void OnPointerDown(const PointerEvent& event) override;

 private:
  Ref<TouchControl> scrollRect;
};
