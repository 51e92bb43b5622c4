#include "features/lobby/profile/forbidden_names.h"

bool IsForbiddenName(std::string_view name, const std::vector<std::string>& words) {
  const auto contains = [name](const std::string& part) { return name.find(part) != name.npos; };
  return std::ranges::any_of(words, [&](const std::string& word) {
    if (word.empty() || name.empty()) return false;
    // Finds the word inside a name by the spaces around it. At the end of a name, there is no space behind the word.
    // There, it is enough that the name has a space before the word, and ends with the word's last letter. At the
    // beginning, it is the same with the first letter. This rough check may also refuse a harmless name.
    return name == word || (contains(" " + word) && name.back() == word.back()) ||
           (contains(word + " ") && name.front() == word.front()) || contains(" " + word + " ");
  });
}
