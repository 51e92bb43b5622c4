#include "engine/ui/column.h"

#include "engine/ui/canvas.h"
#include "engine/ui/screen.h"

void Column::Fit() {
  const auto* const scaler = node->GetAbove<CanvasScaler>();
  const float width = scaler ? scaler->Reference().x : kDesign.x, room = node->Parent()->Size().x;
  node->sizeDelta.x = room > width + 1 ? width - room : 0;
}

void Widened::Fit() {
  constexpr float kMinMargin = 40;
  if (!narrow_) narrow_ = node->sizeDelta.x;
  const float stretched = node->Parent() ? node->Parent()->Size().x * (node->anchorMax.x - node->anchorMin.x) : 0;
  const bool hasRoom = ScreenSize().x / PixelsPerUnit() >= wide + kMinMargin;
  node->sizeDelta.x = hasRoom ? wide - stretched : *narrow_;
}

void Widened::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Widened&>(other);
  wide = from.wide, narrow_ = from.narrow_;
}
