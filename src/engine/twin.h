#pragma once
// Finds the copy of a node, after the tree that contains the node was copied. For a node outside of this tree, returns
// the node itself.

#include "engine/node.h"

Node* TwinOf(Node* original, const Component& from, const Component& to);

template <class T>
Ref<T> TwinOf(const Ref<T>& original, const Component& from, const Component& to) {
  if (!original) return {};
  if constexpr (std::is_same_v<T, Node>) {
    return TwinOf(original.Get(), from, to);
  } else {
    Node* twin = TwinOf(original->node, from, to);
    return twin == original->node ? original.Get() : twin->template Get<T>();
  }
}
