#include "engine/twin.h"

// Finds the copy of `original` by walking along the same path in the copied tree.
Node* TwinOf(Node* original, const Component& from, const Component& to) {
  if (!original) return nullptr;
  Node* copied = to.node;
  const Node* root = from.node;
  while (copied->Parent()) copied = copied->Parent(), root = root->Parent();
  if (original != root && !original->IsBelow(root)) return original;
  std::vector<int> path;
  for (const Node* node = original; node != root; node = node->Parent()) path.push_back(node->SiblingIndex());
  for (auto index = path.rbegin(); index != path.rend(); ++index) copied = copied->Child(*index);
  return copied;
}
