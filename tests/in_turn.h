#pragma once
// What a player reads in one place, one after the other.

#include <string>
#include <vector>

using InTurn = std::vector<std::string>;

inline void Add(InTurn& all, const std::string& now) {
  if (!now.empty() && (all.empty() || all.back() != now)) all.push_back(now);
}
