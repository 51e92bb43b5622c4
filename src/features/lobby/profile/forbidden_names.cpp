#include "features/lobby/profile/forbidden_names.h"

bool IsForbiddenName(std::string_view name, const std::vector<std::string>& words) {
  const auto contains = [name](const std::string& part) { return name.find(part) != name.npos; };
  return std::ranges::any_of(words, [&](const std::string& word) {
    if (word.empty() || name.empty()) return false;
    // A forbidden word counts if it has a space on both sides. At the name's end, a space before the word is enough if
    // the name also ends with the word's last letter. At the name's beginning, a space after the word is enough if the
    // name also begins with the word's first letter. This rough check may refuse a harmless name.
    return name == word || (contains(" " + word) && name.back() == word.back()) ||
           (contains(word + " ") && name.front() == word.front()) || contains(" " + word + " ");
  });
}
