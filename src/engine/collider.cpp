#include "engine/collider.h"

Rect BoxCollider::Bounds() const {
  const Vec2 own = size == Vec2{} ? node->Size() : size;
  const Vec2 corner = node->LocalRect().Center() + offset - own / 2;
  return node->ToWorld().Box({corner.x, corner.y, own.x, own.y});
}

bool BoxCollider::Touches(const BoxCollider& other) const {
  const Rect a = Bounds(), b = other.Bounds();
  return a.Left() <= b.Right() && b.Left() <= a.Right() && a.Bottom() <= b.Top() && b.Bottom() <= a.Top() &&
         std::abs(node->Position().z - other.node->Position().z) < 1e-3f;
}

void BoxCollider::CopyFrom(const Component& other) {
  auto& from = static_cast<const BoxCollider&>(other);
  offset = from.offset;
  size = from.size;
}
