#pragma once

#include "engine/ui/graphic.h"

// Sizes an image so that its longer side measures `place` units when it is drawn at `scale`.
inline void FitPicture(Image& image, float place, float scale) {
  if (!image.sprite || scale <= 0) return;
  const Vec2 size = image.sprite->size;
  image.node->SetSize(size * (place / scale / std::max({size.x, size.y, 1.f})));
}

// Returns a callback for loading a picture into an image. It restores the image's current size, which loading replaces
// by the picture's size.
inline auto KeepSize(Image& image) {
  return [image = Ref(&image), edge = image.node->anchorMax, size = image.node->sizeDelta](const AssetRef<Sprite>&) {
    if (!image) return;
    image->node->anchorMax = edge;
    image->node->sizeDelta = size;
  };
}
