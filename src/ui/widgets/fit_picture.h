#pragma once

#include "engine/ui/graphic.h"

// Sets the size of an image, so that the longer side of its picture is `place` units long on the screen. `scale`: the
// scale with which the image is drawn.
inline void FitPicture(Image& image, float place, float scale) {
  if (!image.sprite || scale <= 0) return;
  const Vec2 size = image.sprite->size;
  image.node->SetSize(size * (place / scale / std::max({size.x, size.y, 1.f})));
}

// Returns a callback for loading a picture into an image. Loading gives the image the size of the picture; the callback
// restores the image's previous size.
inline auto KeepSize(Image& image) {
  return [image = Ref(&image), edge = image.node->anchorMax, size = image.node->sizeDelta](const AssetRef<Sprite>&) {
    if (!image) return;
    image->node->anchorMax = edge;
    image->node->sizeDelta = size;
  };
}
