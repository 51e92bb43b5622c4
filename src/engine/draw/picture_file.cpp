#include <SDL_image.h>

#include "engine/draw/bitmap.h"
#include "engine/log.h"

namespace {

// Reads a number of `length` bytes, the highest byte first.
std::uint64_t NumberAt(std::string_view bytes, std::size_t place, std::size_t length) {
  std::uint64_t number = 0;
  for (const char byte : bytes.substr(std::min(place, bytes.size()), length)) number = number << 8 | std::uint8_t(byte);
  return number;
}

// Returns the number of pixels of a JPEG picture, or 0 if the file doesn't say.
std::uint64_t PixelsOfJpeg(std::string_view bytes) {
  constexpr std::uint64_t kFirstSize = 0xFFC0, kLastSize = 0xFFCF, kNoSizes[] = {0xFFC4, 0xFFC8, 0xFFCC},
                          kPicture = 0xFFDA;
  for (std::size_t at = 2; at < bytes.size(); at += 2 + NumberAt(bytes, at + 2, 2)) {
    const std::uint64_t segment = NumberAt(bytes, at, 2);
    const bool tellsSize = segment >= kFirstSize && segment <= kLastSize && !std::ranges::count(kNoSizes, segment);
    if (tellsSize) return NumberAt(bytes, at + 5, 2) * NumberAt(bytes, at + 7, 2);
    if (segment < kFirstSize || (segment > kLastSize && segment <= kPicture)) break;
  }
  return 0;
}

}  // namespace

std::uint64_t PixelsOf(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG") && bytes.find("IHDR") == 12) return NumberAt(bytes, 16, 4) * NumberAt(bytes, 20, 4);
  return bytes.starts_with("\xFF\xD8") ? PixelsOfJpeg(bytes) : 0;
}

Bitmap ReadPicture(const std::string& bytes) {
  constexpr std::uint64_t kMost = 4096 * 4096;
  if (const std::uint64_t pixels = PixelsOf(bytes); pixels == 0 || pixels > kMost) return {};
  SDL_Surface* read = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
  if (!read) return {};
  SDL_Surface* plain = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_ARGB8888, 0);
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
