#pragma once

#include <string_view>

#include "engine/node.h"

// True for the machine's own panels. `ending`: the machine's number, such as "_10099"
inline bool IsOfMachine(const Node& panel, std::string_view ending) {
  if (ending == "_10011" && panel.name == "UISocial_FinalRank") return true;
  // Machine 10080 uses panels that were made for machine 10070, and have its number.
  if (ending == "_10080" && panel.name.starts_with("Effect_10070")) return true;
  return panel.name.find(ending.substr(1)) != std::string::npos;
}
