#pragma once
// Converts values into standard JSON, and back. Works for all types that have a table of members
// (base/reflection/members.h).
//
//   auto config = FromJson<FirstGame>(text);       // throws JsonError: "FixReel[3].reelID: a text is no number"
//   FromJson(text, config);                        // changes only the members that the text contains
//   std::string text = ToJson(config);
//   std::string model = DefaultJson<FirstGame>();  // a text with all possible keys, as a template
//
// A key in the text must be exactly the name of a member; other keys are ignored. Numbers, truth values and texts are
// converted into each other where possible. Null makes a value empty if its type can be empty. Error messages don't
// quote the text, because it may contain secrets.

#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

#include "base/reflection/type_info.h"

struct JsonError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

enum class JsonLayout { Compact, Lines };

// Functions for values whose type is only known at run time. The functions on trees need <nlohmann/json.hpp>.
void ReadJson(std::string_view text, const TypeInfo& type, void* value);
void ReadJsonTree(const nlohmann::ordered_json& tree, const TypeInfo& type, void* value);
std::string WriteJson(const TypeInfo& type, const void* value, JsonLayout layout = JsonLayout::Compact);
nlohmann::ordered_json WriteJsonTree(const TypeInfo& type, const void* value);
std::string WriteDefaultJson(const TypeInfo& type);
// Indented text; a value that fits into one line isn't split.
std::string JsonInLines(const nlohmann::ordered_json& tree);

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

// Returns a T with default values as text. Empty lists and optionals get an entry, to show all possible keys.
template <class T>
std::string DefaultJson() {
  return WriteDefaultJson(TypeOf<T>());
}
