#pragma once

#include "base/json/json_node.h"

namespace Tavo::Core {

// Parses the relaxed JSON dialect that json_node.h describes. Logs and skips text that isn't valid in this dialect.
class JsonParser {
 public:
  enum class JsonSymbolType {
    Unknown,
    ObjStart,
    ObjEnd,
    ArrayStart,
    ArrayEnd,
    ObjSplit,
    ElementSplit,
    Key,
    Value,
    Element
  };
  struct JsonSymbolItem {
    std::string value;
    JsonSymbolType type = JsonSymbolType::Unknown;
    JsonNodePtr node;
  };

  explicit JsonParser(std::string_view text);

  // Throws JsonError if the text contains no value, closes a bracket that isn't open, or is nested too deep.
  static JsonNodePtr Parse(std::string_view jsonStr) { return JsonParser(jsonStr).Parser(); }
  JsonNodePtr Parser() const;
  std::string PretreatmentProc() const;  // returns the text without comments, and without blanks between its tokens

  // Converts an object, a list or a map into a tree, with everything that it contains.
  static JsonNodePtr ToJsonNode(const Boxed& rObject);
  template <class T>
  static JsonNodePtr ToJsonNode(const T& object) {
    return ToJsonNode(Boxed::Refer(const_cast<T&>(object)));
  }
  static Boxed ToObject(const JsonNode& rJsonNode, const TypeInfo& rType) { return rJsonNode.ToObject(rType); }
  static Boxed ToList(const JsonNode& rJsonNode, const TypeInfo& rType, const TypeInfo& rElemType) {
    return rJsonNode.ToList(rType, rElemType);
  }
  static Boxed ToDict(const JsonNode& rJsonNode, const TypeInfo& rDictType, const TypeInfo& rKeyType,
                      const TypeInfo& rValueType) {
    return rJsonNode.ToDict(rDictType, rKeyType, rValueType);
  }

  std::string originData;

 private:
  std::size_t SkipBlanks(std::size_t place) const;
  JsonSymbolItem buildSymbolItem(std::size_t& place) const;
};

}  // namespace Tavo::Core
