#include "features/lobby/profile/forbidden_names.h"

bool IsForbiddenName(std::string_view name, const std::vector<std::string>& words) {
  const auto contains = [name](const std::string& part) { return name.find(part) != name.npos; };
  return std::ranges::any_of(words, [&](const std::string& word) {
    if (word.empty() || name.empty()) return false;
    // If the word is at the start or the end of the name, compares only the first or last letters of the two.
    return name == word || (contains(" " + word) && name.back() == word.back()) ||
           (contains(word + " ") && name.front() == word.front()) || contains(" " + word + " ");
  });
}
