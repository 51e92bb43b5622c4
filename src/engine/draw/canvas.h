#pragma once
// Puts pictures onto a picture in memory. Where there is no graphics card this is all that is drawn, in each frame.

#include <SDL_rect.h>

#include "engine/draw/bitmap.h"

struct Raster {  // opaque
  Pixel* pixels = nullptr;
  int width = 0, height = 0;
};

struct Stamp {
  const Bitmap* picture;
  SDL_Rect from, to;
  float angle;         // degrees, clockwise around its middle
  std::uint32_t flip;  // of SDL_RendererFlip
  Pixel tint;          // plain
  bool isOpaque, isSmooth;
};

void Fill(Raster canvas, SDL_Rect box, Pixel plain);
void Put(Raster canvas, const SDL_Rect& clip, const Stamp& stamp);
