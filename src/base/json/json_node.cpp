#include "base/json/json_node.h"

#include "base/numbers.h"
#include "base/reflection/number_kinds.h"
#include "engine/log.h"

namespace Tavo::Core {
namespace {

template <class N>
N Cast(std::string_view value, std::string_view kind) {
  if (const auto number = ParseNumber<N>(value)) return *number;
  LogError(FormatText("Value: {0} is not {1} type.", value, kind));
  return 0;
}

std::string TextOfNode(const JsonNodePtr& node) { return node ? node->ToString() : "null"; }

bool IsUsable(std::string_view key) {
  if (key.empty()) LogError("JsonClass dict cannot Add empty string key.");
  return !key.empty();
}

}  // namespace

std::uint8_t JsonNode::CastByte(std::string_view value) { return Cast<std::uint8_t>(value, "byte"); }
std::int16_t JsonNode::CastShort(std::string_view value) { return Cast<std::int16_t>(value, "short"); }
std::uint16_t JsonNode::CastUShort(std::string_view value) { return Cast<std::uint16_t>(value, "ushort"); }
std::int32_t JsonNode::CastInt(std::string_view value) { return Cast<std::int32_t>(value, "int"); }
std::uint32_t JsonNode::CastUInt(std::string_view value) { return Cast<std::uint32_t>(value, "int"); }
std::int64_t JsonNode::CastLong(std::string_view value) { return Cast<std::int64_t>(value, "int"); }
std::uint64_t JsonNode::CastULong(std::string_view value) { return Cast<std::uint64_t>(value, "int"); }
float JsonNode::CastFloat(std::string_view value) { return Cast<float>(value, "int"); }
double JsonNode::CastDouble(std::string_view value) { return Cast<double>(value, "int"); }

bool JsonNode::CastBool(std::string_view value) {
  if (value == "true" || value == "True") return true;
  if (value == "false" || value == "False") return false;
  return CastInt(value) != 0;
}

Boxed JsonNode::CastEnum(const TypeInfo& type, std::string_view value) {
  if (const auto number = ParseNumber<std::int32_t>(value)) return Boxed(*number);
  const auto named = EnumValueOf(type, TrimBlanks(value));
  if (!named) throw std::invalid_argument(type.Name() + " has no such value");
  Boxed made = Boxed::Own(type, type.create());
  StoreEnum(type, made.Get(), *named);
  return made;
}

std::string JsonClass::ToString() const {
  std::string text = "{";
  for (const auto& [key, node] : dict) {
    if (text.size() > 1) text += ',';
    text += '"' + key + "\":" + TextOfNode(node);
  }
  return text + "}";
}

std::string JsonClass::ToStringDump() const {
  std::string text = "{\n";
  int left = Count();
  for (const auto& [key, node] : dict) text += "\t\"" + key + "\":" + TextOfNode(node) + (--left > 0 ? ",\n" : "\n");
  return text + "}";
}

std::string JsonClass::Key() const { return Count() ? dict.FirstKey() : ""; }

void JsonClass::Add(std::string_view rKey, JsonNodePtr rItem) {
  if (IsUsable(rKey)) SetItem(rKey, std::move(rItem));
}

void JsonClass::AddHead(std::string_view rKey, JsonNodePtr rItem) {
  if (!IsUsable(rKey)) return;
  if (ContainsKey(rKey)) return SetItem(rKey, std::move(rItem));
  Dict<std::string, JsonNodePtr> all;
  all.Add(std::string(rKey), std::move(rItem));
  for (const auto& [key, node] : dict) all.Add(key, node);
  dict = std::move(all);
}

JsonNodePtr JsonClass::Remove(std::string_view rKey) {
  JsonNodePtr removed = Item(rKey);
  dict.Remove(rKey);
  return removed;
}

std::vector<std::string> JsonClass::Keys() const {
  std::vector<std::string> keys;
  for (const auto& [key, node] : dict) keys.push_back(key);
  return keys;
}

std::string JsonArray::ToString() const {
  std::string text = "[";
  for (const JsonNodePtr& node : list) {
    if (text.size() > 1) text += ',';
    text += TextOfNode(node);
  }
  return text + "]";
}

JsonNodePtr JsonArray::Item(int nIndex) const {
  if (nIndex >= 0 && nIndex < Count()) return list[nIndex];
  LogError(FormatText("Index out of size limit, Index = {0}, Count = {1}", nIndex, Count()));
  return nullptr;
}

void JsonArray::SetItem(int nIndex, JsonNodePtr rItem) {
  if (nIndex >= Count())
    list.push_back(std::move(rItem));
  else if (nIndex >= 0)
    list[nIndex] = std::move(rItem);
}

void JsonArray::Add(JsonNodePtr rItem) {
  if (std::ranges::find(list, rItem) == list.end()) list.push_back(std::move(rItem));
}

void JsonArray::AddHead(JsonNodePtr rItem) {
  if (std::ranges::find(list, rItem) == list.end()) list.insert(list.begin(), std::move(rItem));
}

JsonNodePtr JsonArray::Remove(int nIndex) {
  if (nIndex < 0 || nIndex >= Count()) return nullptr;
  JsonNodePtr removed = list[nIndex];
  list.erase(list.begin() + nIndex);
  return removed;
}

JsonNodePtr JsonArray::Remove(JsonNodePtr rNode) {
  const auto found = std::ranges::find(list, rNode);
  if (found != list.end()) list.erase(found);
  return rNode;
}

}  // namespace Tavo::Core
