#include "engine/ui/sliced_fill.h"

bool SlicedFillImage::FillsSliced() const {
  return type == Type::Filled && keepBorders && sprite &&
         (fillMethod == FillMethod::Horizontal || fillMethod == FillMethod::Vertical) &&
         (sprite->left != 0 || sprite->right != 0 || sprite->top != 0 || sprite->bottom != 0);
}

void SlicedFillImage::CopyFrom(const Component& other) {
  Image::CopyFrom(other);
  keepBorders = static_cast<const SlicedFillImage&>(other).keepBorders;
}

void SlicedFillImage::MakeMesh(std::vector<MeshPoint>& triangles) {
  if (!FillsSliced()) return Image::MakeMesh(triangles);
  type = Type::Sliced;
  Image::MakeMesh(triangles);
  type = Type::Filled;

  const bool up = fillMethod == FillMethod::Vertical;
  float Vec3::* const along = up ? &Vec3::y : &Vec3::x;
  float Vec2::* const shown = up ? &Vec2::y : &Vec2::x;
  const Rect rect = node->LocalRect();
  const float fill = std::clamp(fillAmount, 0.f, 1.f);
  const float end = up ? rect.y + rect.height * fill : rect.x + rect.width * fill;
  constexpr float kNothing = 0.001f;  // in units; shorter pieces are left out
  // A piece is a rectangle of two triangles, with six points. The first point is the lower left corner, the third the
  // upper right one.
  constexpr std::size_t kPiece = 6;
  std::vector<MeshPoint> kept;
  for (std::size_t i = 0; i + kPiece <= triangles.size(); i += kPiece) {
    const MeshPoint from = triangles[i], to = triangles[i + 2];
    const float first = from.position.*along, last = to.position.*along;
    if (first >= end - kNothing) continue;
    // Shortens a piece that reaches beyond `end`, where the bar stops:
    // - pieces at the ends of the bar are cropped
    // - pieces between them are squeezed
    const bool isEnd = from.uv.*shown <= 0 || to.uv.*shown >= 1;
    for (std::size_t k = i; k < i + kPiece; ++k) {
      MeshPoint& point = kept.emplace_back(triangles[k]);
      if (point.position.*along <= end) continue;
      if (isEnd) point.uv.*shown = Lerp(from.uv.*shown, to.uv.*shown, (end - first) / (last - first));
      point.position.*along = end;
    }
  }
  triangles = std::move(kept);
}
