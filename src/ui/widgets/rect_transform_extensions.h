#pragma once

#include "engine/node.h"

namespace RectTransformExtensions {

// Converts a position that is relative to a corner of the parent into one that is relative to the parent's middle.
inline Vec2 AdjustForNewAnchors(Vec2 oldPos, const Node& rectTransform, Vec2 newAnchorMin, Vec2 newAnchorMax) {
  const auto side = [](float min, float max) { return min != max ? 0.f : min == 1 ? 0.5f : min == 0 ? -0.5f : 0.f; };
  if (!rectTransform.Parent()) return oldPos;
  return oldPos + rectTransform.Parent()->sizeDelta *
                      Vec2{side(newAnchorMin.x, newAnchorMax.x), side(newAnchorMin.y, newAnchorMax.y)};
}

}  // namespace RectTransformExtensions
