#include "base/json/foreign_json.h"

#include <nlohmann/json.hpp>

#include "engine/log.h"

using Tree = nlohmann::ordered_json;

namespace {

constexpr std::size_t kMaxBytes = 4 << 20, kMaxDepth = 64;
constexpr std::size_t kMaxKeys = 1000;  // limit for one object, since many keys make each search for a key slow

// Checks size, depth and number of keys before the text is parsed.
bool IsWithinLimits(std::string_view text) {
  if (text.size() > kMaxBytes) return false;
  std::vector<std::size_t> keys;  // number of keys in each open object or list
  bool isInText = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char at = text[i];
    if (at == '"') {
      isInText = !isInText;
    } else if (isInText) {
      if (at == '\\') ++i;
    } else if (at == '{' || at == '[') {
      if (keys.size() == kMaxDepth) return false;
      keys.push_back(0);
    } else if ((at == '}' || at == ']') && !keys.empty()) {
      keys.pop_back();
    } else if (at == ':' && !keys.empty() && ++keys.back() > kMaxKeys) {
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
