#pragma once
// Draws bitmaps into a picture in memory. Without a graphics card, each frame is drawn like this.

#include <SDL_rect.h>

#include "engine/draw/bitmap.h"

struct Raster {  // the target picture, opaque
  Pixel* pixels = nullptr;
  int width = 0, height = 0;
};

struct Stamp {
  const Bitmap* picture;
  SDL_Rect from, to;
  float angle;         // rotation of the drawn picture in degrees, clockwise around its middle
  std::uint32_t flip;  // how the picture is mirrored, as an SDL_RendererFlip
  Pixel tint;          // colour by which the picture is multiplied, not premultiplied with alpha
  bool isOpaque, isSmooth;
};

void Fill(Raster canvas, SDL_Rect box, Pixel plain);
void Put(Raster canvas, const SDL_Rect& clip, const Stamp& stamp);
