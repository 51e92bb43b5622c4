#include "engine/ui/names.h"

#include <algorithm>
#include <cctype>

namespace {

bool IsUpper(char c) { return std::isupper(static_cast<unsigned char>(c)); }
bool IsDigit(char c) { return std::isdigit(static_cast<unsigned char>(c)); }
bool IsLetter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || static_cast<unsigned char>(c) >= 128; }

constexpr std::string_view kKinds[] = {"btn",    "button", "txt", "text", "lbl", "label", "img", "image", "node",
                                       "go",     "obj",    "ui",  "pb",   "sp",  "n",     "l",   "tg",    "tog",
                                       "toggle", "b",      "t",   "p",    "g",   "i",     "lab", "trs",   "spr"};

}  // namespace

std::vector<std::string> WordsOf(std::string_view name) {
  name.remove_prefix(name.rfind('/') + 1);
  std::vector<std::string> words;
  bool open = false;
  for (std::size_t i = 0; i < name.size(); ++i) {
    const char c = name[i], before = i ? name[i - 1] : ' ', after = i + 1 < name.size() ? name[i + 1] : ' ';
    if (!IsLetter(c)) {
      open = false;
      continue;
    }
    // A new word begins at a capital or at a number: "theWord", "UIWord", "word2".
    const bool turn = (IsUpper(c) && (!IsUpper(before) || (IsLetter(after) && !IsUpper(after) && !IsDigit(after)))) ||
                      IsDigit(c) != IsDigit(before);
    if (!open || turn) words.emplace_back();
    words.back() += char(std::tolower(static_cast<unsigned char>(c)));
    open = true;
  }
  // Removes words that only name the kind of element, such as "btn". At least one word stays.
  const auto tells = [](const std::string& word) { return std::ranges::find(kKinds, word) != std::end(kKinds); };
  while (words.size() > 1 && tells(words.front())) words.erase(words.begin());
  while (words.size() > 1 && tells(words.back())) words.pop_back();
  return words;
}

std::string CaptionOf(std::string_view name) {
  std::string caption;
  for (const std::string& word : WordsOf(name)) caption += (caption.empty() ? "" : " ") + word;
  if (!caption.empty()) caption[0] = char(std::toupper(static_cast<unsigned char>(caption[0])));
  return caption;
}
