#pragma once
// The successive texts of one place.

#include <string>
#include <vector>

using TextSteps = std::vector<std::string>;

inline void Add(TextSteps& all, const std::string& now) {
  if (!now.empty() && (all.empty() || all.back() != now)) all.push_back(now);
}
