#pragma once
// A box that can touch another one.

#include "engine/node.h"

class BoxCollider : public Component {
 public:
  Vec2 offset;  // position of its centre, relative to the centre of the node's rectangle
  Vec2 size;    // 0: as large as the node

  Rect Bounds() const;                           // in world coordinates
  bool Touches(const BoxCollider& other) const;  // touching edges count; different depths never touch
  void CopyFrom(const Component& other) override;
};
