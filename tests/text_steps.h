#pragma once
// The texts that an element has shown, in the order in which they appeared.

#include <string>
#include <vector>

using TextSteps = std::vector<std::string>;

inline void Add(TextSteps& all, const std::string& now) {
  if (!now.empty() && (all.empty() || all.back() != now)) all.push_back(now);
}
