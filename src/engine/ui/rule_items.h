#pragma once
// The elements that a screen lacks, made as nodes, before anybody knows where they stand.

#include "engine/element.h"

struct RuleItem {
  // In the order in which they stand on a screen, from above.
  enum class Role { Title, Picture, Label, Slider, Toggle, Field, Block, Area, List, Button, Corner, Behind, Silent };
  Node* node = nullptr;
  Role role = Role::Silent;
  bool prototype = false;
  std::vector<RuleItem> items;  // below it
};

// All that `view`, and what it is made of, declares and lacks. The new nodes are below `into`.
std::vector<RuleItem> MakeRuleItems(Component& view, Node& into);
