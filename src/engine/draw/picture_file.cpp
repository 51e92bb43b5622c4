#include <SDL_image.h>

#include "engine/draw/bitmap.h"
#include "engine/log.h"

Bitmap ReadPicture(const std::string& bytes) {
  constexpr int kMost = 8192;
  SDL_Surface* read = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
  if (!read) return {};
  SDL_Surface* plain =
      read->w <= kMost && read->h <= kMost ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_ARGB8888, 0) : nullptr;
  SDL_FreeSurface(read);
  if (!plain) return {};
  Bitmap picture(plain->w, plain->h);
  for (int y = 0; y < plain->h; ++y) {
    std::memcpy(picture.Row(y), static_cast<const char*>(plain->pixels) + y * plain->pitch, std::size_t(plain->w) * 4);
    for (Pixel *pixel = picture.Row(y), *end = pixel + plain->w; pixel < end; ++pixel)
      *pixel = (*pixel & 0xff000000) | (Scaled(*pixel | 0xff000000, int(*pixel >> 24)) & 0xffffff);
  }
  SDL_FreeSurface(plain);
  return picture;
}

bool WritePng(const Bitmap& picture, const std::string& file) {
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(picture.pixels.data()), picture.width, picture.height, 32,
                                         picture.width * 4, SDL_PIXELFORMAT_RGB888);
  const bool written = surface && IMG_SavePNG(surface, file.c_str()) == 0;
  if (!written) LogError("the picture " + file + " could not be written: " + SDL_GetError());
  SDL_FreeSurface(surface);
  return written;
}
