#include "engine/picture.h"

#include "engine/draw/picture_surface.h"

Picture::Impl::Impl(int width, int height)
    : surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGB888)) {
  if (!surface) throw std::runtime_error(std::string("no picture can be drawn: ") + SDL_GetError());
  painter = std::make_unique<Painter>(Raster{static_cast<Pixel*>(surface->pixels), width, height});
}

Bitmap Picture::Impl::Shown() const {
  Bitmap picture(surface->w, surface->h);
  for (int y = 0; y < surface->h; ++y)
    std::memcpy(picture.Row(y), static_cast<const char*>(surface->pixels) + y * surface->pitch,
                std::size_t(surface->w) * sizeof(Pixel));
  return picture;
}

// Draws everything again, so that the picture doesn't depend on earlier frames.
Bitmap Picture::Impl::Still() {
  painter->Forget();
  painter->DrawExact(surface->w, surface->h);
  return Shown();
}

Picture::Picture(int width, int height) : impl_(std::make_unique<Impl>(width, height)) {}
Picture::~Picture() = default;

bool Picture::Draw() { return impl_->painter->Draw(impl_->surface->w, impl_->surface->h); }
std::vector<std::uint32_t> Picture::Shown() const {
  Bitmap shown = impl_->Shown();
  for (Pixel& pixel : shown.pixels) pixel &= 0xffffff;
  return std::move(shown.pixels);
}
bool Picture::Save(const std::string& file) { return WritePng(impl_->Still(), file); }

Color Picture::At(int x, int y) {
  const Bitmap still = impl_->Still();
  return Rgb(still.Row(std::clamp(y, 0, still.height - 1))[std::clamp(x, 0, still.width - 1)] & 0xffffff);
}
