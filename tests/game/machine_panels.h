#pragma once

#include <string_view>

#include "engine/node.h"

// `ending`: the machine's number, "_10099". Around it may stand which of several panels it is.
inline bool IsOfMachine(const Node& panel, std::string_view ending) {
  if (ending == "_10011" && panel.name == "UISocial_FinalRank") return true;
  if (ending == "_10080" && panel.name.starts_with("Effect_10070")) return true;  // its art was begun for another one
  return panel.name.find(ending.substr(1)) != std::string::npos;
}
