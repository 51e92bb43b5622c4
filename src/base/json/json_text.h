#pragma once
// Standard JSON for described values (base/reflection/members.h): records become objects by their members' names.
//
//   auto config = FromJson<FirstGame>(text);       // throws JsonError: "FixReel[3].reelID: a text is no number"
//   FromJson(text, config);                        // into a record that is there; what the text lacks stays
//   std::string text = ToJson(config);
//   std::string model = DefaultJson<FirstGame>();  // every key, for those who write such texts
//
// Reading is by exact name; keys without a member are ignored. Numbers, truth values and texts convert into each
// other where they can, and null empties what can be empty. No message repeats a value, for it may be a secret.

#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

#include "base/reflection/type_info.h"

struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

enum class JsonLayout { Compact, Lines };

// The same for values that are known by their description only. The tree forms need <nlohmann/json.hpp> included.
void ReadJson(std::string_view text, const TypeInfo& type, void* value);
void ReadJsonTree(const nlohmann::ordered_json& tree, const TypeInfo& type, void* value);
std::string WriteJson(const TypeInfo& type, const void* value, JsonLayout layout = JsonLayout::Compact);
nlohmann::ordered_json WriteJsonTree(const TypeInfo& type, const void* value);
std::string WriteDefaultJson(const TypeInfo& type);
std::string JsonInLines(const nlohmann::ordered_json& tree);  // a table has one row a line

template <class T>
void FromJson(std::string_view text, T& value) {
  ReadJson(text, TypeOf<T>(), &value);
}
template <class T>
T FromJson(std::string_view text) {
  T value{};
  FromJson(text, value);
  return value;
}
template <class T>
T FromJsonTree(const nlohmann::ordered_json& tree) {
  T value{};
  ReadJsonTree(tree, TypeOf<T>(), &value);
  return value;
}
template <class T>
std::string ToJson(const T& value, JsonLayout layout = JsonLayout::Compact) {
  return WriteJson(TypeOf<T>(), &value, layout);
}

// A new T as a text in lines. Its empty lists hold one default row each and its empty optionals a value, so that
// every key can be seen.
template <class T>
std::string DefaultJson() {
  return WriteDefaultJson(TypeOf<T>());
}
