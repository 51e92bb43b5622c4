#pragma once

#include "engine/ui/graphic.h"

// Makes the box around a text as high as the text needs, within `limits`.
inline void GrowWithText(const Text& text, std::pair<float, float> limits) {
  const Node& place = *text.node;
  if (place.anchorMin.y != 0 || place.anchorMax.y != 1 || !place.Parent()) return;
  Node& box = *place.Parent();
  box.SetHeight(std::clamp(box.Size().y + text.PreferredHeight() - place.Size().y, limits.first, limits.second));
}
