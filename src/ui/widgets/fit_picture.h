#pragma once

#include "engine/ui/graphic.h"

// Pictures come in all sizes: gives this one the size at which it fills a place of so many units, at that scale.
inline void FitPicture(Image& image, float place, float scale) {
  if (!image.sprite || scale <= 0) return;
  const Vec2 size = image.sprite->size;
  image.node->SetSize(size * (place / scale / std::max({size.x, size.y, 1.f})));
}

// For whoever loads a picture into it, which would take its own size: it fills the place that the image has now.
inline auto KeepSize(Image& image) {
  return [image = Ref(&image), edge = image.node->anchorMax, size = image.node->sizeDelta](const AssetRef<Sprite>&) {
    if (!image) return;
    image->node->anchorMax = edge;
    image->node->sizeDelta = size;
  };
}
