#pragma once
// Converts references in CopyFrom. A reference into the copied part of the tree becomes one to the copy; others stay.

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
