#include "engine/draw/bitmap.h"

#include "engine/draw/rows.h"

Pixel Multiplied(Pixel pixel, Color by) {
  const float alpha = std::clamp(by.a, 0.f, 1.f);
  const auto part = [&](int shift, float factor) {
    return Pixel(float(pixel >> shift & 255) * std::clamp(factor, 0.f, 1.f) * alpha + 0.5f) << shift;
  };
  return part(24, 1) | part(16, by.r) | part(8, by.g) | part(0, by.b);
}

void Bitmap::Put(const Bitmap& other, int x, int y) {
  const int from = std::max(0, -x), to = std::min(other.width, width - x);
  for (int row = std::max(0, -y); row < std::min(other.height, height - y); ++row) {
    Pixel* into = Row(y + row) + x;
    const Pixel* line = other.Row(row);
    for (int column = from; column < to; ++column) into[column] = Over(line[column], into[column]);
  }
}

namespace {

// A weighted sum of pixels, with all four channels at once.
class Sum {
  using Bytes = std::uint8_t __attribute__((vector_size(4)));
  using Ints = std::int32_t __attribute__((vector_size(16)));
  using Floats = float __attribute__((vector_size(16)));
  Floats sum_ = {};

 public:
  void Add(Pixel pixel, float weight) {
    sum_ += __builtin_convertvector(__builtin_convertvector(std::bit_cast<Bytes>(pixel), Ints), Floats) * weight;
  }
  Pixel Get() const {
    return std::bit_cast<Pixel>(__builtin_convertvector(__builtin_convertvector(sum_ + 0.5f, Ints), Bytes));
  }
};

// Which pixels of the source make one pixel of the result: `weights` begins with the pixel `first`.
struct Share {
  int first;
  std::vector<float> weights;
};
std::vector<Share> Shares(int from, int to) {
  const float step = float(from) / float(to), reach = std::max(1.f, step);
  std::vector<Share> shares(to);
  for (int i = 0; i < to; ++i) {
    const float middle = (float(i) + 0.5f) * step - 0.5f;
    const int first = std::max(0, int(std::ceil(middle - reach))), last = std::min(from - 1, int(middle + reach));
    Share& share = shares[i];
    share.first = first;
    float sum = 0;
    for (int at = first; at <= last; ++at) {
      share.weights.push_back(std::max(0.f, 1 - std::abs(float(at) - middle) / reach));
      sum += share.weights.back();
    }
    if (sum <= 0) {
      share = {std::clamp(int(std::lround(middle)), 0, from - 1), {1}};
    } else {
      for (float& weight : share.weights) weight /= sum;
    }
  }
  return shares;
}

}  // namespace

Bitmap Resized(const Bitmap& from, int width, int height) {
  if (from.Empty() || width <= 0 || height <= 0) return {};
  if (from.width == width && from.height == height) return from;
  const auto columns = Shares(from.width, width), rows = Shares(from.height, height);
  Bitmap narrow(width, from.height), result(width, height);
  EachRow(0, from.height, width, [&](int y) {
    for (int x = 0; x < width; ++x) {
      Sum sum;
      for (std::size_t i = 0; i < columns[x].weights.size(); ++i)
        sum.Add(from.Row(y)[columns[x].first + int(i)], columns[x].weights[i]);
      narrow.Row(y)[x] = sum.Get();
    }
  });
  EachRow(0, height, width, [&](int y) {
    for (int x = 0; x < width; ++x) {
      Sum sum;
      for (std::size_t i = 0; i < rows[y].weights.size(); ++i)
        sum.Add(narrow.Row(rows[y].first + int(i))[x], rows[y].weights[i]);
      result.Row(y)[x] = sum.Get();
    }
  });
  return result;
}

namespace {

Bitmap Part(const Bitmap& from, int x, int y, int width, int height) {
  Bitmap part(std::max(width, 0), std::max(height, 0));
  for (int row = 0; row < part.height; ++row) std::copy_n(from.Row(y + row) + x, part.width, part.Row(row));
  return part;
}

// Shrinks two opposite borders if they don't fit.
void Shrink(int& first, int& last, int room) {
  if (first + last <= room || first + last == 0) return;
  first = first * room / (first + last);
  last = room - first;
}

}  // namespace

Bitmap Stretched(const Bitmap& from, int width, int height, int left, int right, int top, int bottom) {
  if (from.Empty() || width <= 0 || height <= 0) return {};
  Shrink(left, right, from.width), Shrink(top, bottom, from.height);
  int l = left, r = right, t = top, b = bottom;
  Shrink(l, r, width), Shrink(t, b, height);
  const int fromX[] = {0, left, from.width - right, from.width}, fromY[] = {0, top, from.height - bottom, from.height};
  const int toX[] = {0, l, width - r, width}, toY[] = {0, t, height - b, height};
  Bitmap result(width, height);
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x) {
      const Bitmap part = Part(from, fromX[x], fromY[y], fromX[x + 1] - fromX[x], fromY[y + 1] - fromY[y]);
      result.Put(Resized(part, toX[x + 1] - toX[x], toY[y + 1] - toY[y]), toX[x], toY[y]);
    }
  return result;
}

// --- Shapes ---

namespace {

struct Area {
  int left, right, top, bottom;
  Area(const Bitmap& into, Box box, float beyond)
      : left(std::max(0, int(std::floor(box.x - beyond)))),
        right(std::min(into.width, int(std::ceil(box.x + box.width + beyond)))),
        top(std::max(0, int(std::floor(box.y - beyond)))),
        bottom(std::min(into.height, int(std::ceil(box.y + box.height + beyond)))) {}
};

Color At(const Gradient& paint, Box box, int y) {
  const float t = box.height > 0 ? std::clamp((float(y) + 0.5f - box.y) / box.height, 0.f, 1.f) : 0;
  return Lerp(paint.top, paint.bottom, t);
}

int Covered(float distance, float soft) { return int(std::clamp(0.5f - distance / soft, 0.f, 1.f) * 255 + 0.5f); }

// Returns how many of the next pixels are covered like the current one: fully, or not at all.
int EqualPixelsAfter(float distance, float soft) {
  constexpr float kMost = 1e6F, kInexact = 0.05F;
  return int(std::clamp(std::abs(distance) - soft / 2 - kInexact, 0.F, kMost));
}

}  // namespace

void FillRound(Bitmap& into, Box box, float radius, Gradient paint, float soft) {
  if (box.width <= 0 || box.height <= 0) return;
  radius = std::clamp(radius, 0.f, std::min(box.width, box.height) / 2);
  const Area area(into, box, soft);
  const Vec2 middle = box.Center(), half{box.width / 2 - radius, box.height / 2 - radius};
  // Only the rounded ends of a row are calculated pixel by pixel, since all pixels between them are equal.
  const int edge = int(radius + soft) + 2;
  const int innerLeft = std::max(area.left, int(box.x) + edge);
  const int innerRight = std::min(area.right, int(box.x + box.width) - edge);
  for (int y = area.top; y < area.bottom; ++y) {
    const Pixel color = PixelOf(At(paint, box, y));
    const float dy = std::abs(float(y) + 0.5f - middle.y) - half.y;
    const auto covered = [&](int x) {
      const float dx = std::abs(float(x) + 0.5f - middle.x) - half.x;
      const float outside = std::hypot(std::max(dx, 0.f), std::max(dy, 0.f));
      return Covered(outside + std::min(std::max(dx, dy), 0.f) - radius, soft);
    };
    Pixel* row = into.Row(y);
    const auto fill = [&](int from, int to) {
      for (int x = from; x < to; ++x)
        if (const int cover = covered(x)) row[x] = Over(cover == 255 ? color : Scaled(color, cover), row[x]);
    };
    if (innerLeft >= innerRight) {
      fill(area.left, area.right);
      continue;
    }
    fill(area.left, innerLeft);
    const Pixel inner = Scaled(color, covered((innerLeft + innerRight) / 2));
    if (inner >> 24 == 255)
      std::fill(row + innerLeft, row + innerRight, inner);
    else if (inner >> 24)
      for (int x = innerLeft; x < innerRight; ++x) row[x] = Over(inner, row[x]);
    fill(innerRight, area.right);
  }
}

void FillShape(Bitmap& into, Box around, const Shape& shape, Gradient paint, float soft) {
  const Area area(into, around, soft);
  EachRow(area.top, area.bottom, area.right - area.left, [&](int y) {
    const Pixel color = PixelOf(At(paint, around, y));
    Pixel* row = into.Row(y);
    for (int x = area.left; x < area.right;) {
      const float away = shape({float(x) + 0.5f, float(y) + 0.5f});
      const int cover = Covered(away, soft), end = std::min(area.right, x + 1 + EqualPixelsAfter(away, soft));
      const Pixel paint = Scaled(color, cover);
      if (!cover) x = end;
      for (; x < end; ++x) row[x] = Over(paint, row[x]);
    }
  });
}

Shape CircleAt(Vec2 center, float radius) {
  return [=](Vec2 at) { return (at - center).Length() - radius; };
}

Shape RingAt(Vec2 center, float radius, float thickness) {
  return [=](Vec2 at) { return std::abs((at - center).Length() - radius) - thickness / 2; };
}

Shape LineOf(Vec2 from, Vec2 to, float thickness) {
  return [=](Vec2 at) {
    const Vec2 way = to - from, off = at - from;
    const float t = std::clamp((off.x * way.x + off.y * way.y) / (way.x * way.x + way.y * way.y), 0.f, 1.f);
    return (off - way * t).Length() - thickness / 2;
  };
}

Shape PolygonOf(std::vector<Vec2> corners, float rounding) {
  return [corners = std::move(corners), rounding](Vec2 at) {
    float nearest = std::numeric_limits<float>::max();
    bool inside = false;
    for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
      const Vec2 a = corners[i], b = corners[j], way = b - a, off = at - a;
      const float t = std::clamp((off.x * way.x + off.y * way.y) / (way.x * way.x + way.y * way.y), 0.f, 1.f);
      nearest = std::min(nearest, (off - way * t).Length());
      if ((a.y > at.y) != (b.y > at.y) && at.x < (b.x - a.x) * (at.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
    }
    return (inside ? -nearest : nearest) - rounding;
  };
}

Shape AnyOf(std::vector<Shape> shapes) {
  return [shapes = std::move(shapes)](Vec2 at) {
    float nearest = std::numeric_limits<float>::max();
    for (const Shape& shape : shapes) nearest = std::min(nearest, shape(at));
    return nearest;
  };
}
