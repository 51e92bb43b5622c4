#pragma once

#include "engine/ui/graphic.h"

// Sets the size of an image: the longer side becomes `place` units long. `scale`: the scale with which the image is
// drawn.
inline void FitPicture(Image& image, float place, float scale) {
  if (!image.sprite || scale <= 0) return;
  const Vec2 size = image.sprite->size;
  image.node->SetSize(size * (place / scale / std::max({size.x, size.y, 1.f})));
}

// Returns a callback for loading a picture into an image. It restores the image's size, which loading has changed.
inline auto KeepSize(Image& image) {
  return [image = Ref(&image), edge = image.node->anchorMax, size = image.node->sizeDelta](const AssetRef<Sprite>&) {
    if (!image) return;
    image->node->anchorMax = edge;
    image->node->sizeDelta = size;
  };
}
