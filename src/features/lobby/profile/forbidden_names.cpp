#include "features/lobby/profile/forbidden_names.h"

bool IsForbiddenName(std::string_view name, const std::vector<std::string>& words) {
  const auto contains = [name](const std::string& part) { return name.find(part) != name.npos; };
  return std::ranges::any_of(words, [&](const std::string& word) {
    if (word.empty() || name.empty()) return false;
    // A word after a space counts as the name's last word if both end with the same letter. A word before a space
    // counts as the first word if both begin with the same letter.
    return name == word || (contains(" " + word) && name.back() == word.back()) ||
           (contains(word + " ") && name.front() == word.front()) || contains(" " + word + " ");
  });
}
