#pragma once

#include "engine/draw/painter.h"
#include "engine/picture.h"

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
struct FreeRenderer {
  void operator()(SDL_Renderer* renderer) const { SDL_DestroyRenderer(renderer); }
};

struct Picture::Impl {
  std::unique_ptr<SDL_Surface, FreeSurface> surface;
  std::unique_ptr<Painter> painter;

  Impl(int width, int height);
  Bitmap Shown() const;
  Bitmap Still();
};
