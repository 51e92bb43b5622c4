#pragma once
// Shows and hides an element by its scale: it stays active, keeps its place in a layout, and goes on with its work.

#include "engine/node.h"

namespace UGUIHelper {

inline void SetVisible(Node* target, bool visible) {
  if (target) target->scale = visible ? Vec3{1, 1, 1} : Vec3{0, 0, 0};
}
inline void SetVisible(const Component* target, bool visible) {
  if (target) SetVisible(target->node, visible);
}
// A Ref or an Element; one that is empty is left alone.
template <class Target>
requires requires(const Target& target) { target.Get(); } void SetVisible(const Target& target, bool visible) {
  SetVisible(target.Get(), visible);
}

}  // namespace UGUIHelper
