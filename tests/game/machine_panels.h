#pragma once

#include <string_view>

#include "engine/node.h"

// `ending`: the machine's number, "_10099". Behind it may stand which of several panels it is.
inline bool IsOfMachine(const Node& panel, std::string_view ending) {
  return panel.name.find(ending) != std::string::npos;
}
