#include "features/lobby/profile/forbidden_names.h"

bool IsForbiddenName(std::string_view name, const std::vector<std::string>& words) {
  const auto contains = [name](const std::string& part) { return name.find(part) != name.npos; };
  return std::ranges::any_of(words, [&](const std::string& word) {
    if (word.empty() || name.empty()) return false;
    // Finds the word in the middle of a name by the spaces around it. At the name's end, there is no space behind the
    // word, so the last letter is compared instead; at the beginning, the first letter.
    return name == word || (contains(" " + word) && name.back() == word.back()) ||
           (contains(word + " ") && name.front() == word.front()) || contains(" " + word + " ");
  });
}
