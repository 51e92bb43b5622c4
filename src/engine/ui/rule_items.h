#pragma once
// Makes nodes for the elements that a screen declares, but doesn't have. They are placed later (rule_flow.h).

#include "engine/element.h"

struct RuleItem {
  // What an element is for. This determines its place and its look.
  enum class Role {
    Title,
    Picture,
    Label,
    Slider,
    Toggle,
    Field,
    Block,
    Area,  // an empty element that the game fills later
    List,
    Button,
    Corner,  // the button that closes the screen
    Behind,  // covers the whole panel, below all other elements
    Above,   // covers the whole panel, above all other elements, for effects
    Silent   // invisible
  };
  Node* node = nullptr;
  Role role = Role::Silent;
  bool prototype = false;
  std::vector<RuleItem> items;  // items that are inside this one
};

// Makes the elements that `view` and the components below it declare, but that don't exist. The new nodes are children
// of `into`.
std::vector<RuleItem> MakeRuleItems(Component& view, Node& into);
