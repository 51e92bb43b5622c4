#pragma once
// Standard JSON for described values (base/reflection/members.h): records become objects by their members' names.
//
//   auto config = FromJson<FirstGame>(text);       // throws JsonError: "FixReel[3].reelID: a text is no number"
//   FromJson(text, config);                        // into an existing record; members without a key stay
//   std::string text = ToJson(config);
//   std::string model = DefaultJson<FirstGame>();  // every key, as a template for such texts
//
// Names must match exactly; keys without a member are ignored. Numbers, truth values and texts convert into each other
// where possible, and null clears whatever can be empty. Error messages contain no values, which may be secret.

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

// A default T as indented text. Empty lists get one default record each and empty optionals a value, so that the text
// shows all keys.
template <class T>
std::string DefaultJson() {
  return WriteDefaultJson(TypeOf<T>());
}
