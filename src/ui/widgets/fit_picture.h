#pragma once

#include "engine/ui/graphic.h"

// Gives an image the size at which its longer side measures `place` units, at that scale.
inline void FitPicture(Image& image, float place, float scale) {
  if (!image.sprite || scale <= 0) return;
  const Vec2 size = image.sprite->size;
  image.node->SetSize(size * (place / scale / std::max({size.x, size.y, 1.f})));
}

// Returns a callback for loading a picture into an image. It restores the present size, which the picture would replace
// by its own.
inline auto KeepSize(Image& image) {
  return [image = Ref(&image), edge = image.node->anchorMax, size = image.node->sizeDelta](const AssetRef<Sprite>&) {
    if (!image) return;
    image->node->anchorMax = edge;
    image->node->sizeDelta = size;
  };
}
