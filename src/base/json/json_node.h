#pragma once
// Trees for a relaxed kind of JSON: with comments, without escapes, and with numbers kept as text. For standard JSON
// see json_text.h.

#include "base/dict.h"
#include "base/reflection/type_info.h"

namespace Tavo::Core {

class JsonNode;
using JsonNodePtr = std::shared_ptr<JsonNode>;

class JsonNode {
 public:
  virtual ~JsonNode() = default;
  virtual std::string ToString() const { return ""; }

  virtual std::string Value() const { return value_; }
  virtual void SetValue(std::string value) { value_ = std::move(value); }
  virtual std::string Key() const { return key_; }
  virtual void SetKey(std::string key) { key_ = std::move(key); }
  virtual int Count() const { return count_; }
  void SetCount(int count) { count_ = count; }
  virtual JsonNodePtr Item(int) const { return nullptr; }
  virtual void SetItem(int, JsonNodePtr) {}
  virtual JsonNodePtr Item(std::string_view) const { return nullptr; }
  virtual void SetItem(std::string_view, JsonNodePtr) {}
  virtual JsonNodePtr Node() const { return node_; }
  virtual void SetNode(JsonNodePtr node) { node_ = std::move(node); }

  virtual void Add(std::string_view, JsonNodePtr) {}
  virtual void Add(JsonNodePtr) {}
  virtual void AddHead(std::string_view, JsonNodePtr) {}
  virtual void AddHead(JsonNodePtr) {}
  // Return the removed node, or null if there was none. Remove(rNode) always returns `rNode`.
  virtual JsonNodePtr Remove(std::string_view) { return nullptr; }
  virtual JsonNodePtr Remove(int) { return nullptr; }
  virtual JsonNodePtr Remove(JsonNodePtr rNode) { return rNode; }
  virtual std::vector<std::string> Keys() const { return {}; }
  virtual bool ContainsKey(std::string_view) const { return false; }

  // Makes an object of this type from the tree. Returns an empty value if this kind of node can't be converted.
  virtual Boxed ToObject(const TypeInfo&) const { return {}; }
  virtual Boxed ToList(const TypeInfo&, const TypeInfo&) const { return {}; }
  virtual Boxed ToDict(const TypeInfo&, const TypeInfo&, const TypeInfo&) const { return {}; }
  template <class T>
  T ToObject() const;
  template <class T>
  std::vector<T> ToArray() const {
    return ToObject<std::vector<T>>();
  }
  template <class T>
  std::vector<T> ToList() const {
    return ToObject<std::vector<T>>();
  }
  template <class K, class V>
  Dict<K, V> ToDict() const {
    return ToObject<Dict<K, V>>();
  }
  template <class K, class V>
  SlotMap<K, V> ToDictionary() const {
    return ToObject<SlotMap<K, V>>();
  }

  virtual bool TryGetValue(std::string_view, JsonNodePtr& value) const {
    value = nullptr;
    return false;
  }

  // Without an argument: return the value as a number, or 0 if it is no number. With an argument: set the value.
  std::uint8_t AsByte() const { return CastByte(Value()); }
  std::int16_t AsShort() const { return CastShort(Value()); }
  std::uint16_t AsUShort() const { return CastUShort(Value()); }
  std::int32_t AsInt() const { return CastInt(Value()); }
  std::uint32_t AsUint() const { return CastUInt(Value()); }
  std::int64_t AsLong() const { return CastLong(Value()); }
  std::uint64_t AsUlong() const { return CastULong(Value()); }
  float AsFloat() const { return CastFloat(Value()); }
  double AsDouble() const { return CastDouble(Value()); }
  bool AsBool() const { return CastBool(Value()); }
  std::string AsString() const { return Value(); }
  void AsByte(std::uint8_t value) { SetValue(TextOf(value)); }
  void AsShort(std::int16_t value) { SetValue(TextOf(value)); }
  void AsUShort(std::uint16_t value) { SetValue(TextOf(value)); }
  void AsInt(std::int32_t value) { SetValue(TextOf(value)); }
  void AsUint(std::uint32_t value) { SetValue(TextOf(value)); }
  void AsLong(std::int64_t value) { SetValue(TextOf(value)); }
  void AsUlong(std::uint64_t value) { SetValue(TextOf(value)); }
  void AsFloat(float value) { SetValue(TextOf(value)); }
  void AsDouble(double value) { SetValue(TextOf(value)); }
  void AsBool(bool value) { SetValue(TextOf(value)); }
  void AsString(std::string value) { SetValue(std::move(value)); }

  static std::uint8_t CastByte(std::string_view value);
  static std::int16_t CastShort(std::string_view value);
  static std::uint16_t CastUShort(std::string_view value);
  static std::int32_t CastInt(std::string_view value);
  static std::uint32_t CastUInt(std::string_view value);
  static std::int64_t CastLong(std::string_view value);
  static std::uint64_t CastULong(std::string_view value);
  static float CastFloat(std::string_view value);
  static double CastDouble(std::string_view value);
  static bool CastBool(std::string_view value);
  // Converts a number into a plain 32-bit integer, and a name into the enumeration's value. Throws if the enumeration
  // has no such name.
  static Boxed CastEnum(const TypeInfo& type, std::string_view value);

 private:
  std::string value_, key_;
  int count_ = 0;
  JsonNodePtr node_;
};

// A JSON object.
class JsonClass : public JsonNode {
 public:
  std::string ToString() const override;
  std::string ToStringDump() const;  // writes each entry on its own line

  std::string Key() const override;  // returns the first key
  void SetKey(std::string) override {}
  int Count() const override { return dict.Count(); }
  using JsonNode::Item, JsonNode::SetItem, JsonNode::Add, JsonNode::AddHead, JsonNode::Remove;
  JsonNodePtr Item(std::string_view rKey) const override { return dict.Get(rKey); }
  void SetItem(std::string_view rKey, JsonNodePtr rItem) override { dict.Set(std::string(rKey), std::move(rItem)); }
  void Add(std::string_view rKey, JsonNodePtr rItem) override;
  void AddHead(std::string_view rKey, JsonNodePtr rItem) override;
  JsonNodePtr Remove(std::string_view rKey) override;
  std::vector<std::string> Keys() const override;
  bool ContainsKey(std::string_view rKey) const override { return dict.ContainsKey(rKey); }
  bool TryGetValue(std::string_view key, JsonNodePtr& value) const override { return dict.TryGetValue(key, value); }
  auto begin() const { return dict.begin(); }
  auto end() const { return dict.end(); }

  using JsonNode::ToObject, JsonNode::ToDict;
  Boxed ToObject(const TypeInfo& rType) const override;
  Boxed ToDict(const TypeInfo& rDictType, const TypeInfo& rKeyType, const TypeInfo& rValueType) const override;
  static Boxed GetKey_ByString(const TypeInfo& rKeyType, std::string_view rKeyStr);

  Dict<std::string, JsonNodePtr> dict;
};

class JsonArray : public JsonNode {
 public:
  std::string ToString() const override;

  int Count() const override { return int(list.size()); }
  using JsonNode::Item, JsonNode::SetItem, JsonNode::Add, JsonNode::AddHead, JsonNode::Remove;
  JsonNodePtr Item(int nIndex) const override;
  void SetItem(int nIndex, JsonNodePtr rItem) override;  // adds the node at the end if the array has no such index
  void Add(JsonNodePtr rItem) override;                  // does nothing if this node is in the array already
  void AddHead(JsonNodePtr rItem) override;
  JsonNodePtr Remove(int nIndex) override;
  JsonNodePtr Remove(JsonNodePtr rNode) override;
  auto begin() const { return list.begin(); }
  auto end() const { return list.end(); }

  using JsonNode::ToObject, JsonNode::ToList;
  Boxed ToObject(const TypeInfo& rType) const override;
  Boxed ToList(const TypeInfo& rListType, const TypeInfo& rElemType) const override;

  std::vector<JsonNodePtr> list;
};

// A text, a number or a truth value. All of them are stored as text.
class JsonData : public JsonNode {
 public:
  explicit JsonData(std::string text) : value(std::move(text)) {}
  template <class N>
  requires std::is_arithmetic_v<N> explicit JsonData(N number) : value(TextOf(number)) {}

  std::string ToString() const override { return '"' + value + '"'; }
  std::string Value() const override { return value; }
  void SetValue(std::string text) override { value = std::move(text); }
  std::vector<std::string> Keys() const override { return {Key()}; }
  bool ContainsKey(std::string_view rKey) const override { return rKey == Key(); }

  using JsonNode::ToObject;
  Boxed ToObject(const TypeInfo& rType) const override;

  std::string value;
};

template <class T>
T JsonNode::ToObject() const {
  const Boxed made = ToObject(TypeOf<T>());
  if constexpr (std::is_enum_v<T>)
    if (const auto number = made.Try<std::int32_t>()) return T(*number);
  return std::move(made.As<T>());
}

}  // namespace Tavo::Core
