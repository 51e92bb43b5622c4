#pragma once
// Boxes that find out whether two nodes touch each other.

#include "engine/node.h"

class BoxCollider : public Component {
 public:
  Vec2 offset;  // position of the box's centre, relative to the centre of the node's rectangle
  Vec2 size;    // if 0, the box is as large as the node

  Rect Bounds() const;  // in world coordinates
  // boxes whose edges touch count as touching; boxes at different depths never touch
  bool Touches(const BoxCollider& other) const;
  void CopyFrom(const Component& other) override;
};
