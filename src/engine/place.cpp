// The functions of Node that compute positions and sizes.
#include "engine/node.h"

namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;

}  // namespace

Matrix Matrix::Inverse() const {
  const float area = a * d - b * c;
  if (area == 0 || !std::isfinite(area)) return {0, 0, 0, 0, 0, 0};
  const float p = d / area, q = -b / area, r = -c / area, s = a / area;
  return {p, q, r, s, -(p * x + r * y), -(q * x + s * y)};
}

Rect Matrix::Box(const Rect& rect) const {
  const Vec2 corners[] = {Apply({rect.Left(), rect.Bottom()}), Apply({rect.Right(), rect.Bottom()}),
                          Apply({rect.Left(), rect.Top()}), Apply({rect.Right(), rect.Top()})};
  Vec2 least = corners[0], most = corners[0];
  for (Vec2 corner : corners) {
    least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
    most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
  }
  return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void Node::Fill(float margin) {
  anchorMin = {0, 0}, anchorMax = {1, 1};
  sizeDelta = {-2 * margin, -2 * margin};
  anchoredPosition = (pivot - Vec2{0.5f, 0.5f}) * sizeDelta;
}

Vec2 Node::Size() const {
  if (!parent_ || anchorMin == anchorMax) return sizeDelta;
  return sizeDelta + (anchorMax - anchorMin) * parent_->Size();
}

void Node::SetSize(Vec2 size) { sizeDelta += size - Size(); }

Rect Node::LocalRect() const {
  const Vec2 size = Size();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Vec2 Node::FromParent() const {
  if (!parent_) return {};
  const Vec2 anchor = anchorMin + (anchorMax - anchorMin) * pivot;
  if (anchor == parent_->pivot) return {};
  return (anchor - parent_->pivot) * parent_->Size();
}

Vec3 Node::LocalPosition() const { return {FromParent() + anchoredPosition, z}; }

void Node::SetLocalPosition(Vec3 position) {
  anchoredPosition = Vec2(position) - FromParent();
  z = position.z;
}

Vec3 Node::Position() const {
  float depth = 0;
  for (const Node* node = this; node; node = node->parent_) depth += node->z;
  const Vec2 local = LocalPosition();
  return {parent_ ? parent_->ToWorld(local) : local, depth};
}

void Node::SetPosition(Vec3 position) {
  if (!parent_) return SetLocalPosition(position);
  SetLocalPosition({parent_->FromWorld(position), position.z - parent_->Position().z});
}

Vec2 Node::WorldScale() const {
  Vec2 total{1, 1};
  for (const Node* node = this; node; node = node->parent_) total = total * Vec2(node->scale);
  return total;
}

Matrix Node::ToParent() const {
  const Vec2 at = Vec2(LocalPosition()) + sway.shift, size = Vec2(scale) * sway.stretch;
  if (rotation == Vec3{} && sway.turn == 0) return {size.x, 0, 0, size.y, at.x, at.y};
  const float turn = (rotation.z + sway.turn) * kRadians, cosine = std::cos(turn), sine = std::sin(turn);
  const float x = size.x * std::cos(rotation.y * kRadians), y = size.y * std::cos(rotation.x * kRadians);
  return {cosine * x, sine * x, -sine * y, cosine * y, at.x, at.y};
}

Matrix Node::ToWorld() const {
  Matrix matrix = ToParent();
  for (const Node* node = parent_; node; node = node->parent_) matrix = node->ToParent() * matrix;
  return matrix;
}

Rect Node::WorldRect() const { return ToWorld().Box(LocalRect()); }
