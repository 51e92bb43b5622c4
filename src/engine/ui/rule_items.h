#pragma once
// The elements that a screen lacks, made as nodes, before anybody knows where they stand.

#include "engine/element.h"

struct RuleItem {
  // In the order in which they stand on a screen, from above.
  enum class Role {
    Title,
    Picture,
    Label,
    Slider,
    Toggle,
    Field,
    Block,
    Area,  // a place for what comes later
    List,
    Button,
    Corner,  // closes the screen
    Behind,  // as large as the panel, below all others
    Above,   // likewise, for effects
    Silent   // nothing to be seen
  };
  Node* node = nullptr;
  Role role = Role::Silent;
  bool prototype = false;
  std::vector<RuleItem> items;  // below it
};

// All that `view`, and what it is made of, declares and lacks. The new nodes are below `into`.
std::vector<RuleItem> MakeRuleItems(Component& view, Node& into);
