#include "ui/widgets/drag/drag_control.h"

#include "engine/twin.h"
#include "framework/ui_root.h"

void DragControl::OnWake() {
  AbstractDragControl::OnWake();
  ResetData();
}

void DragControl::ResetData() {
  screen_ = UIRoot::Instance().GetVisibleSize().Size();
  if (control) self_ = control->Size();
}

float DragControl::BarHeight(std::size_t bar) const {
  return bar < rangeObj.size() && rangeObj[bar] ? rangeObj[bar]->Size().y : 0;
}

void DragControl::LimitMoveRange(Vec2& pos) {
  const Vec2 half = (screen_ - self_) / 2;
  const float top = half.y - BarHeight(0);
  const float bottom = -half.y + (rangeObj.size() > 1 ? BarHeight(1) + _offsetHeight : 0);
  pos.x = std::clamp(pos.x, std::min(-half.x, half.x), std::max(-half.x, half.x));
  pos.y = std::max(std::min(pos.y, top), bottom);
}

void DragControl::CopyFrom(const Component& other) {
  AbstractDragControl::CopyFrom(other);
  const auto& from = static_cast<const DragControl&>(other);
  for (const Ref<Node>& bar : from.rangeObj) rangeObj.push_back(TwinOf(bar, from, *this));
  _offsetHeight = from._offsetHeight;
}
