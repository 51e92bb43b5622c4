#include "engine/ui/graphic.h"

#include "engine/draw/cache.h"
#include "engine/draw/type.h"

// --- All graphics ---

void Graphic::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Graphic&>(other);
  color = from.color, material = from.material, rayTarget = from.rayTarget;
}

std::vector<MeshPoint> Graphic::Mesh() {
  std::vector<MeshPoint> triangles;
  MakeMesh(triangles);
  for (Component* component : std::vector(node->Components().begin(), node->Components().end()))
    if (auto* effect = dynamic_cast<MeshEffect*>(component); effect && component->Running())
      effect->ModifyMesh(triangles);
  return triangles;
}

namespace {

// Adds a rectangle, as two triangles. `uv`: the part of the picture that it shows.
void AddQuad(std::vector<MeshPoint>& triangles, Rect at, Rect uv, Color color) {
  const auto corner = [&](float x, float y) {
    MeshPoint point{{at.x + x * at.width, at.y + y * at.height, 0}, color, {}, {}, {}, {}};
    point.uv = {uv.x + x * uv.width, uv.y + y * uv.height};
    return point;
  };
  const MeshPoint a = corner(0, 0), b = corner(0, 1), c = corner(1, 1), d = corner(1, 0);
  triangles.insert(triangles.end(), {a, b, c, c, d, a});
}

}  // namespace

// --- Images ---

void Image::SetFill(float amount) {
  fillAmount = std::clamp(amount, 0.f, 1.f);
  type = Type::Filled;
}

void Image::SetNativeSize() {
  if (!sprite) return;
  node->anchorMax = node->anchorMin;
  node->sizeDelta = sprite->size;
}

void Image::CopyFrom(const Component& other) {
  Graphic::CopyFrom(other);
  const auto& from = static_cast<const Image&>(other);
  sprite = from.sprite, type = from.type, fillMethod = from.fillMethod, fillOrigin = from.fillOrigin;
  clockwise = from.clockwise, fillAmount = from.fillAmount, keepAspect = from.keepAspect;
}

void Image::MakeMesh(std::vector<MeshPoint>& triangles) {
  Rect at = node->LocalRect(), uv{0, 0, 1, 1};
  if (type == Type::Filled && fillMethod == FillMethod::Horizontal) {
    if (fillOrigin) at.x += at.width * (1 - fillAmount), uv.x = 1 - fillAmount;
    at.width *= fillAmount, uv.width = fillAmount;
  } else if (type == Type::Filled && fillMethod == FillMethod::Vertical) {
    if (fillOrigin) at.y += at.height * (1 - fillAmount), uv.y = 1 - fillAmount;
    at.height *= fillAmount, uv.height = fillAmount;
  }
  if (type != Type::Sliced || !sprite) return AddQuad(triangles, at, uv, color);
  // The sprite is cut into nine parts. Its corners, and the width of its edges, keep their size.
  const float size[] = {sprite->size.x, sprite->size.y}, first[] = {sprite->left, sprite->bottom},
              last[] = {sprite->right, sprite->top}, room[] = {at.width, at.height};
  float place[2][4], part[2][4];
  for (int axis : {0, 1}) {
    const float shrink = std::min(1.f, room[axis] / std::max(1.f, first[axis] + last[axis]));
    const float from = first[axis] * shrink, to = room[axis] - last[axis] * shrink;
    const float places[] = {0, from, to, room[axis]};
    const float parts[] = {0, first[axis] / size[axis], 1 - last[axis] / size[axis], 1};
    std::copy_n(places, 4, place[axis]), std::copy_n(parts, 4, part[axis]);
  }
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x) {
      const Rect cell{at.x + place[0][x], at.y + place[1][y], place[0][x + 1] - place[0][x],
                      place[1][y + 1] - place[1][y]};
      if (cell.width > 0 && cell.height > 0)
        AddQuad(triangles, cell, {part[0][x], part[1][y], part[0][x + 1] - part[0][x], part[1][y + 1] - part[1][y]},
                color);
    }
}

void RawImage::SetNativeSize() {
  if (!texture) return;
  node->anchorMax = node->anchorMin;
  node->sizeDelta = texture->size;
}

void RawImage::CopyFrom(const Component& other) {
  Graphic::CopyFrom(other);
  const auto& from = static_cast<const RawImage&>(other);
  texture = from.texture, part = from.part;
}

void RawImage::MakeMesh(std::vector<MeshPoint>& triangles) { AddQuad(triangles, node->LocalRect(), part, color); }

// --- Texts ---

constexpr char kTagged = '\x02';
std::string Tagged(std::string_view text) { return kTagged + std::string(text); }
// Lets a "<" in a player's text appear as it is: an invisible carriage return after it prevents a tag.
std::string AsTyped(std::string_view text) {
  std::string typed;
  for (const char c : text) typed += c == '<' ? "<\r" : std::string(1, c);
  return typed;
}

Text* Text::SetText(std::string_view text) {
  const bool isTagged = text.starts_with(kTagged);
  if (isTagged) text.remove_prefix(1);
  if (text_ != text || style.markup != isTagged) {
    text_ = text;
    style.markup = isTagged;
    MarkChanged();
  }
  return this;
}

void Text::CopyFrom(const Component& other) {
  Graphic::CopyFrom(other);
  const auto& from = static_cast<const Text&>(other);
  style = from.style, bestFit = from.bestFit, minSize = from.minSize, maxSize = from.maxSize;
  outline = from.outline, shadow = from.shadow, outlineWidth = from.outlineWidth, shadowOffset = from.shadowOffset;
  text_ = from.text_;
}

int Text::FittingSize(Vec2 room) const {
  TextStyle tried = style;
  // Tries all sizes, from the largest on. A binary search would fail: a text can fit at one size, but not at a smaller
  // one, because its lines break elsewhere.
  for (tried.size = maxSize; tried.size > minSize; --tried.size) {
    tried.overflow = true;
    const TextLines lines = BreakText(room, text_, tried);
    if (!lines.cutsWords && lines.size.x <= room.x + 0.5f && lines.size.y <= room.y + 0.5f) break;
  }
  return tried.size;
}

int Text::ShownSize() const {
  if (!bestFit || text_.empty()) return style.size;
  const Vec2 room = node->Size();
  const std::uint64_t wanted = Hash() << room.x << room.y << text_ << std::uint64_t(minSize) << std::uint64_t(maxSize)
                                      << style.lineSpacing << std::uint64_t(style.wrap | style.bold << 1);
  if (std::exchange(fittedFor_, wanted) != wanted) fitted_ = FittingSize(room);
  return fitted_;
}

namespace {

TextStyle Sized(const Text& text) {
  TextStyle style = text.style;
  style.size = text.ShownSize();
  return style;
}

}  // namespace

Vec2 Text::PreferredSize() const {
  TextStyle loose = style;
  loose.overflow = true;
  const Vec2 room{style.wrap ? node->Size().x : 0, 0};
  return {PreferredWidth(), LinesOf(room, text_, loose)->size.y};
}

float Text::PreferredWidth() const {
  TextStyle loose = style;
  loose.overflow = true, loose.wrap = false;
  return LinesOf({}, text_, loose)->size.x;
}

int Text::LineCount() const { return LinesOf(node->Size(), text_, Sized(*this))->lines; }
int Text::VisibleCharacters() const { return LinesOf(node->Size(), text_, Sized(*this))->visible; }

void Text::MakeMesh(std::vector<MeshPoint>& triangles) {
  const Rect rect = node->LocalRect();
  for (const Typeset::Glyph& glyph : SetInto(rect.Size(), text_, Sized(*this)).glyphs) {
    const Color by = glyph.color;
    // Texture coordinates as if all letters were in one picture, in which each letter has its own cell.
    const float column = float(glyph.character % 64) / 64, row = float(glyph.character / 64 % 64) / 64;
    AddQuad(triangles, {rect.x + glyph.place.x, rect.y + glyph.place.y, glyph.place.width, glyph.place.height},
            {column, row, 1.f / 64, 1.f / 64}, {color.r * by.r, color.g * by.g, color.b * by.b, color.a * by.a});
  }
}
