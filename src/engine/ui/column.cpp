#include "engine/ui/column.h"

#include "engine/ui/canvas.h"
#include "engine/ui/screen.h"

void Column::Fit() {
  const auto* const scaler = node->GetAbove<CanvasScaler>();
  const float width = scaler ? scaler->Reference().x : kDesign.x, room = node->Parent()->Size().x;
  node->sizeDelta.x = room > width + 1 ? width - room : 0;
}
