#include "engine/draw/canvas.h"

#include <SDL_render.h>

namespace {

constexpr int kBits = 16;  // positions in a picture have 16 bits for fractions of a pixel

// Multiplies all channels by `by256` / 256. There is no branch, so that the compiler processes several pixels at once.
inline Pixel Parts(Pixel pixel, Pixel by256) {
  return ((pixel & 0xff00ff) * by256 >> 8 & 0xff00ff) | ((pixel >> 8 & 0xff00ff) * by256 & 0xff00ff00);
}
inline Pixel Mixed(Pixel a, Pixel b, Pixel part256) { return Parts(a, 256 - part256) + Parts(b, part256); }

void Blend(Pixel* to, const Pixel* from, int count) {
  for (int i = 0; i < count; ++i) {
    const Pixel left = 255 - (from[i] >> 24);
    to[i] = from[i] + Parts(to[i], left + (left >> 7));
  }
}

void Tint(Pixel* row, int count, Pixel plain) {
  const Pixel alpha = plain >> 24;
  if ((plain & 0xffffff) == 0xffffff) {
    for (int i = 0; i < count; ++i) row[i] = Parts(row[i], alpha + (alpha >> 7));
    return;
  }
  const auto part = [&](int shift) { return (plain >> shift & 255) * alpha / 255; };
  const Pixel r = part(16), g = part(8), b = part(0);
  for (int i = 0; i < count; ++i) {
    const Pixel p = row[i];
    row[i] = (p >> 24) * alpha / 255 << 24 | (p >> 16 & 255) * r / 255 << 16 | (p >> 8 & 255) * g / 255 << 8 |
             (p & 255) * b / 255;
  }
}

// Reused buffers, so that drawing a frame allocates no memory.
struct Buffers {
  std::vector<Pixel> row;
  std::vector<int> across, down;
  static Buffers& For(int width) {
    thread_local Buffers buffers;
    buffers.row.resize(std::max(buffers.row.size(), std::size_t(width)));
    return buffers;
  }
};

// Finds out from where in the source picture each pixel of a row or a column comes. These positions have kBits bits for
// fractions.
void FindPlaces(std::vector<int>& at, int from, int length, int to, bool isFlipped, int first, int count) {
  const double step = double(length) / to;
  at.clear();
  for (int i = first; i < first + count; ++i) {
    const double place = (isFlipped ? to - 1 - i : i) + 0.5;
    at.push_back(int((from + place * step - 0.5) * (1 << kBits)));
  }
}

// Reads pixels of a picture's visible part. A position outside gives the nearest pixel inside.
struct Source {
  const Bitmap& picture;
  int left, right, top, bottom;  // the part's first and last column and row
  explicit Source(const Stamp& stamp)
      : picture(*stamp.picture),
        left(std::max(0, stamp.from.x)),
        right(std::min(picture.width, stamp.from.x + stamp.from.w) - 1),
        top(std::max(0, stamp.from.y)),
        bottom(std::min(picture.height, stamp.from.y + stamp.from.h) - 1) {}
  Pixel At(int x, int y) const { return picture.Row(std::clamp(y, top, bottom))[std::clamp(x, left, right)]; }
  Pixel Nearest(int x, int y) const {
    constexpr int kHalf = 1 << (kBits - 1);
    return At((x + kHalf) >> kBits, (y + kHalf) >> kBits);
  }
  Pixel Smooth(int x, int y) const {
    const int i = x >> kBits, j = y >> kBits;
    const Pixel u = Pixel(x >> (kBits - 8) & 255), v = Pixel(y >> (kBits - 8) & 255);
    return Mixed(Mixed(At(i, j), At(i + 1, j), u), Mixed(At(i, j + 1), At(i + 1, j + 1), u), v);
  }
  // True for a position on the picture's visible part. Whole numbers are the middles of pixels, so the edge is half a
  // pixel further out.
  bool Has(int x, int y) const {
    constexpr int kHalf = 1 << (kBits - 1);
    return x >= (left << kBits) - kHalf && x < (right << kBits) + kHalf && y >= (top << kBits) - kHalf &&
           y < (bottom << kBits) + kHalf;
  }
};

void Finish(Pixel* to, Pixel* row, int count, const Stamp& stamp) {
  if (stamp.tint != 0xffffffff) Tint(row, count, stamp.tint);
  Blend(to, row, count);
}

void PutStraight(Raster canvas, const SDL_Rect& box, const Stamp& stamp) {
  const Source source(stamp);
  const bool isSized = stamp.from.w != stamp.to.w || stamp.from.h != stamp.to.h;
  auto& [row, across, down] = Buffers::For(box.w);
  if (!isSized && stamp.flip == SDL_FLIP_NONE) {
    for (int y = box.y; y < box.y + box.h; ++y) {
      const Pixel* const from = source.picture.Row(stamp.from.y + y - stamp.to.y) + stamp.from.x + box.x - stamp.to.x;
      Pixel* const to = canvas.pixels + std::ptrdiff_t(y) * canvas.width + box.x;
      if (stamp.isOpaque && stamp.tint == 0xffffffff)
        std::copy_n(from, box.w, to);
      else if (stamp.tint == 0xffffffff)
        Blend(to, from, box.w);
      else
        Finish(to, std::copy_n(from, box.w, row.data()) - box.w, box.w, stamp);
    }
    return;
  }
  FindPlaces(across, stamp.from.x, stamp.from.w, stamp.to.w, stamp.flip & SDL_FLIP_HORIZONTAL, box.x - stamp.to.x,
             box.w);
  FindPlaces(down, stamp.from.y, stamp.from.h, stamp.to.h, stamp.flip & SDL_FLIP_VERTICAL, box.y - stamp.to.y, box.h);
  const bool isSmooth = stamp.isSmooth && isSized;
  for (int y = 0; y < box.h; ++y) {
    const int at = down[std::size_t(y)];
    for (int x = 0; x < box.w; ++x)
      row[std::size_t(x)] =
          isSmooth ? source.Smooth(across[std::size_t(x)], at) : source.Nearest(across[std::size_t(x)], at);
    Finish(canvas.pixels + std::ptrdiff_t(box.y + y) * canvas.width + box.x, row.data(), box.w, stamp);
  }
}

void PutTurned(Raster canvas, const SDL_Rect& box, const Stamp& stamp) {
  const Source source(stamp);
  const double turn = stamp.angle * std::numbers::pi / 180, c = std::cos(turn), s = std::sin(turn);
  const double middleX = stamp.to.x + stamp.to.w / 2.0, middleY = stamp.to.y + stamp.to.h / 2.0;
  const double scaleX = double(stamp.from.w) / stamp.to.w * (stamp.flip & SDL_FLIP_HORIZONTAL ? -1 : 1);
  const double scaleY = double(stamp.from.h) / stamp.to.h * (stamp.flip & SDL_FLIP_VERTICAL ? -1 : 1);
  const double fromX = stamp.from.x + stamp.from.w / 2.0 - 0.5, fromY = stamp.from.y + stamp.from.h / 2.0 - 0.5;
  constexpr double kOne = 1 << kBits;
  const int stepX = int(std::lround(c * scaleX * kOne)), stepY = int(std::lround(-s * scaleY * kOne));
  std::vector<Pixel>& row = Buffers::For(box.w).row;
  for (int y = box.y; y < box.y + box.h; ++y) {
    const double dx = box.x + 0.5 - middleX, dy = y + 0.5 - middleY;
    int atX = int(std::lround((fromX + (c * dx + s * dy) * scaleX) * kOne));
    int atY = int(std::lround((fromY + (c * dy - s * dx) * scaleY) * kOne));
    for (int x = 0; x < box.w; ++x, atX += stepX, atY += stepY)
      row[std::size_t(x)] = !source.Has(atX, atY) ? 0
                            : stamp.isSmooth      ? source.Smooth(atX, atY)
                                                  : source.Nearest(atX, atY);
    Finish(canvas.pixels + std::ptrdiff_t(y) * canvas.width + box.x, row.data(), box.w, stamp);
  }
}

}  // namespace

void Fill(Raster canvas, SDL_Rect box, Pixel plain) {
  const SDL_Rect all{0, 0, canvas.width, canvas.height};
  if (!SDL_IntersectRect(&box, &all, &box)) return;
  const Pixel alpha = plain >> 24, left = 255 - alpha, own = Parts(plain | 0xff000000, alpha + (alpha >> 7));
  for (int y = box.y; y < box.y + box.h; ++y) {
    Pixel* const row = canvas.pixels + std::ptrdiff_t(y) * canvas.width + box.x;
    if (alpha == 255)
      std::fill_n(row, box.w, plain);
    else
      for (int i = 0; i < box.w; ++i) row[i] = own + Parts(row[i], left + (left >> 7));
  }
}

void Put(Raster canvas, const SDL_Rect& clip, const Stamp& stamp) {
  SDL_Rect box = clip;
  const SDL_Rect all{0, 0, canvas.width, canvas.height};
  if (!SDL_IntersectRect(&box, &all, &box) || stamp.from.w <= 0 || stamp.from.h <= 0) return;
  if (stamp.angle != 0) return PutTurned(canvas, box, stamp);
  if (SDL_IntersectRect(&box, &stamp.to, &box)) PutStraight(canvas, box, stamp);
}
