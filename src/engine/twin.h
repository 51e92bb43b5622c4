#pragma once
// Used in CopyFrom, when a node is copied with all nodes below it. A reference to a node within the copied part is
// converted into a reference to that node's copy. References to other nodes stay.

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
