#pragma once
// Makes nodes for the elements that a screen lacks, before they are placed.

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
    Area,  // a container for later content
    List,
    Button,
    Corner,  // the button that closes the screen
    Behind,  // as large as the panel, below all others
    Above,   // as large as the panel, above all others, for effects
    Silent   // invisible
  };
  Node* node = nullptr;
  Role role = Role::Silent;
  bool prototype = false;
  std::vector<RuleItem> items;  // items below it
};

// Makes the elements that `view` and its parts declare but don't have. The new nodes are below `into`.
std::vector<RuleItem> MakeRuleItems(Component& view, Node& into);
