#include "ui/widgets/drag/abstract_drag_control.h"

#include "engine/time.h"
#include "engine/twin.h"

void AbstractDragControl::OnWake() {
  if (!control) control = node;
}

void AbstractDragControl::OnFrame() {
  if (state == DragState::Pressed) time += Time::Delta();
}

void AbstractDragControl::OnDisable() {
  if (flight_) flight_->Kill(Ending::Complete);
  time = 0, state = DragState::None;
}

Vec2 AbstractDragControl::InParent(const PointerEvent& event) const {
  return control->Parent() ? event.In(*control->Parent()) : event.World();
}

void AbstractDragControl::OnPointerDown(const PointerEvent& event) {
  if (Input::Touches().size() > 1 || state == DragState::Moving || state == DragState::Flying) return;
  time = 0, state = DragState::Pressed;
  oriPos = control->LocalPosition();
  offset = InParent(event) - oriPos;
}

void AbstractDragControl::OnDrag(const PointerEvent& event) {
  if (state == DragState::Flying) return;
  if (!canControl) {
    time = 0, state = DragState::None;
    return;
  }
  if (state == DragState::None || time < NeedPointDownTime) return;
  state = DragState::Moving;
  movePos = InParent(event) - offset;
  LimitMoveRange(movePos);
  control->SetLocalPosition(movePos);
}

void AbstractDragControl::OnPointerUp(const PointerEvent&) {
  if (state == DragState::Moving) return FlyBack();
  if (std::exchange(state, DragState::None) != DragState::Pressed) return;
  if (const auto call = callback; canClick && call) call();
}

void AbstractDragControl::FlyBack() {
  time = 0, state = DragState::Flying;
  const Vec2 at = control->LocalPosition();
  if (backType == BackType::Horizontal) oriPos.x = at.x;
  if (backType == BackType::Vertical) oriPos.y = at.y;
  flight_ = LocalMoveTo(*control, oriPos, 0.4f)->OnKill([self = Ref<AbstractDragControl>(this)] {
    if (self && self->state == DragState::Flying) self->state = DragState::None;
  });
}

void AbstractDragControl::CopyFrom(const Component& other) {
  const auto& from = static_cast<const AbstractDragControl&>(other);
  backType = from.backType, NeedPointDownTime = from.NeedPointDownTime;
  control = TwinOf(from.control, from, *this), canControl = from.canControl, canClick = from.canClick;
}
