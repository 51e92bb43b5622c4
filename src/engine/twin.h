#pragma once
// Used when a node is copied with all nodes below it. Converts a reference within the copied part into one to the copy.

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
