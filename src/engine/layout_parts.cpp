#include "engine/layout_parts.h"

#include <stdexcept>

namespace {

using Json = LayoutJson;
constexpr int kMaxDepth = 40;

// Replaces "$title" by its value, also within a longer text: "btn_$tone".
Json Replaced(const std::string& text, const Json& values) {
  for (const auto& [key, value] : values.items())
    if (text == "$" + key) return value;
  std::string result = text;
  for (const auto& [key, value] : values.items())
    if (value.is_string())
      for (std::size_t at = 0; (at = result.find("$" + key, at)) != result.npos;) {
        const auto said = value.get<std::string>();
        result.replace(at, key.size() + 1, said);
        at += said.size();
      }
  return result;
}

// Replaces all "$..." in a part by their values. Leaves out nodes whose "if" has no value, and keys without a value.
Json Replaced(const Json& from, const Json& values) {
  if (from.is_string()) return Replaced(from.get<std::string>(), values);
  if (!from.is_structured()) return from;
  if (from.is_object() && from.contains("if") && Replaced(from.at("if"), values).is_null()) return nullptr;
  Json result = from.is_array() ? Json::array() : Json::object();
  for (const auto& [key, value] : from.items()) {
    if (from.is_object() && key == "if") continue;
    Json replaced = Replaced(value, values);
    if (replaced.is_null()) continue;
    if (from.is_array())
      result.push_back(std::move(replaced));
    else
      result[key] = std::move(replaced);
  }
  return result;
}

// Finds the node with the key "inside", to which a layout's own children are added. Returns null if there is none.
Json* Inside(Json& node) {
  if (node.contains("inside")) return &node;
  if (node.contains("children"))
    for (Json& child : node.at("children"))
      if (Json* found = Inside(child)) return found;
  return nullptr;
}

Json Expanded(Json node, const PartReader& read, int depth) {
  if (depth > kMaxDepth) throw std::runtime_error("parts within parts without an end");
  if (node.contains("part")) {
    Json part = read(node.at("part"));
    Json values = part.value("keys", Json::object());
    part.erase("keys");
    Json own = Json::object(), children = Json::array();
    for (auto& [key, value] : node.items()) {
      if (key == "children")
        children = std::move(value);
      else if (values.contains(key))
        values[key] = value;
      else if (key != "part")
        own[key] = value;
    }
    Json result = Json::object();
    if (own.contains("name")) result["name"] = own.at("name");
    result.update(Replaced(part, values));
    result.update(own);
    Json* inside = Inside(result);
    if (!inside) inside = &result;
    inside->erase("inside");
    if (!children.empty()) {
      Json& into = (*inside)["children"];
      for (Json& child : children) into.push_back(std::move(child));
    }
    return Expanded(std::move(result), read, depth + 1);
  }
  if (node.contains("children"))
    for (Json& child : node.at("children")) child = Expanded(std::move(child), read, depth + 1);
  return node;
}

}  // namespace

LayoutJson WithParts(LayoutJson layout, const PartReader& read) { return Expanded(std::move(layout), read, 0); }
