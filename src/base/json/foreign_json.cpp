#include "base/json/foreign_json.h"

#include <nlohmann/json.hpp>

#include "engine/log.h"

using Tree = nlohmann::ordered_json;

namespace {

constexpr std::size_t kLongest = 4 << 20, kDeepest = 64;
constexpr std::size_t kMostKeys = 1000;  // of one object, which is searched key by key

// Looks at the brackets and colons only: what is wrong otherwise is the parser's matter.
bool IsWithinLimits(std::string_view text) {
  if (text.size() > kLongest) return false;
  std::vector<std::size_t> keys;  // of each object or list that is open
  bool isInText = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char at = text[i];
    if (at == '"') {
      isInText = !isInText;
    } else if (isInText) {
      if (at == '\\') ++i;
    } else if (at == '{' || at == '[') {
      if (keys.size() == kDeepest) return false;
      keys.push_back(0);
    } else if ((at == '}' || at == ']') && !keys.empty()) {
      keys.pop_back();
    } else if (at == ':' && !keys.empty() && ++keys.back() > kMostKeys) {
      return false;
    }
  }
  return true;
}

}  // namespace

Tree ForeignJson(std::string_view text) {
  if (IsWithinLimits(text)) return Tree::parse(text, nullptr, false);
  LogError("An answer is too large to be one: " + std::to_string(text.size()) + " bytes");
  return Tree(Tree::value_t::discarded);
}
