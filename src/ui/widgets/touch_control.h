#pragma once
// TouchControl reports where a finger presses, moves and is lifted.

#include "engine/ui/controls.h"

class TouchControl : public Component, public PointerDownHandler, public PointerUpHandler, public DragHandler {
 public:
  std::function<void(Vec2 local)> DownCallback, DragCallback, UpCallback;
  bool isDrag = false;  // true after the finger has moved, until it is lifted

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
