#pragma once
// Hides a node by setting its scale to 0, so that it stays active and keeps its place in a layout.

#include "engine/node.h"

namespace UGUIHelper {

inline void SetVisible(Node* target, bool visible) {
  if (target) target->scale = visible ? Vec3{1, 1, 1} : Vec3{0, 0, 0};
}
inline void SetVisible(const Component* target, bool visible) {
  if (target) SetVisible(target->node, visible);
}
// Hides or shows the node to which a Ref or an Element refers. An empty one has no effect.
template <class Target>
requires requires(const Target& target) { target.Get(); } void SetVisible(const Target& target, bool visible) {
  SetVisible(target.Get(), visible);
}

}  // namespace UGUIHelper
