#pragma once
// A box that can touch another one.

#include "engine/node.h"

class BoxCollider : public Component {
 public:
  Vec2 offset;  // of its centre, from that of the node's rectangle
  Vec2 size;    // 0: as large as the node

  Rect Bounds() const;                           // the box around it in the world
  bool Touches(const BoxCollider& other) const;  // also with their edges; never at different depths
  void CopyFrom(const Component& other) override;
};
