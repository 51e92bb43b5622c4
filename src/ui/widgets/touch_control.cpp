#include "ui/widgets/touch_control.h"

namespace {

void Tell(std::function<void(Vec2)> callback, Vec2 point) {
  if (callback) callback(point);
}

}  // namespace

void TouchControl::OnPointerDown(const PointerEvent& event) { Tell(DownCallback, event.In(*node)); }
void TouchControl::OnDrag(const PointerEvent& event) {
  Tell(DragCallback, event.In(*node));
  isDrag = true;
}
void TouchControl::OnPointerUp(const PointerEvent& event) {
  Tell(UpCallback, event.In(*node));  // called before `isDrag` changes, because the callback may read it
  isDrag = false;
}

void ScrollRectButton::OnPointerDown(const PointerEvent& event) {
  Button::OnPointerDown(event);
  if (scrollRect) scrollRect->OnPointerDown(event);
}
