#include "ui/widgets/scroll_snap.h"

#include "base/numbers.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/twin.h"

void ScrollSnap::OnWake() {
  if (!scrollRect) scrollRect = node->Get<ScrollView>();
  if (!scrollRect) return;
  if (!grid) grid = scrollRect->content;
  scrollRect->onEndDrag.Add(*this, [this](const PointerEvent&) { StartRoutine(Snap()); });
}

Task<> ScrollSnap::Snap() {
  co_await FrameEnd();
  const Vec2 at = scrollRect->ContentPosition();
  const int last = std::max(0, grid->ChildCount() - 1);
  if (itemHeight > 0) _targetIndex = std::clamp(int(RoundEven(at.y / itemHeight)), 0, last);
  const float target = itemHeight * float(_targetIndex);
  LogInfo(FormatText("targetIndex:{0}targetPosition:{1},offset{2}", _targetIndex, target, at.y));
  scrollRect->SetContentPosition({at.x, target});
}

void ScrollSnap::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ScrollSnap&>(other);
  scrollRect = TwinOf(from.scrollRect, from, *this), grid = TwinOf(from.grid, from, *this);
  itemHeight = from.itemHeight;
}

void VerticalPassThroughScrollRect::OnPressForDrag(const PointerEvent& event) {
  ScrollView::OnPressForDrag(event);
  if (targetScrollRect) targetScrollRect->OnPressForDrag(event);
}
void VerticalPassThroughScrollRect::OnBeginDrag(const PointerEvent& event) {
  if (targetScrollRect) targetScrollRect->OnBeginDrag(event);
  ScrollView::OnBeginDrag(event);
}
void VerticalPassThroughScrollRect::OnDrag(const PointerEvent& event) {
  if (targetScrollRect) targetScrollRect->OnDrag(event);
  ScrollView::OnDrag(event);
}
void VerticalPassThroughScrollRect::OnEndDrag(const PointerEvent& event) {
  if (targetScrollRect) targetScrollRect->OnEndDrag(event);
  ScrollView::OnEndDrag(event);
}

void VerticalPassThroughScrollRect::CopyFrom(const Component& other) {
  ScrollView::CopyFrom(other);
  const auto& from = static_cast<const VerticalPassThroughScrollRect&>(other);
  targetScrollRect = TwinOf(from.targetScrollRect, from, *this);
}
