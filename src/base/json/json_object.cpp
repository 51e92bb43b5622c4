// Converts JSON trees into objects, and objects into JSON trees. Works for all types that have a table of members
// (base/reflection/members.h).

#include "base/json/json_attributes.h"
#include "base/json/json_parser.h"
#include "base/json/json_text.h"
#include "base/numbers.h"
#include "base/reflection/number_kinds.h"
#include "base/reflection/reflection_assist.h"
#include "base/reflection/type_expand.h"
#include "base/utf.h"
#include "engine/log.h"

namespace Tavo::Core {
namespace {

constexpr int kMaxDepth = 200;

// Moves a converted value into `to`. An empty value becomes the type's default value. A number can be moved into an
// enumeration.
void Put(const Boxed& value, const TypeInfo& type, void* to) {
  if (!value) {
    type.move(to, Boxed::Own(type, type.create()).Get());
  } else if (&value.Type() == &type) {
    type.move(to, value.Get());
  } else if (const auto number = value.Try<std::int32_t>(); number && type.kind == TypeKind::Enum) {
    StoreEnum(type, to, *number);
  } else {
    throw WrongType("a " + value.Type().Name() + " is no " + type.Name());
  }
}

// Makes an optional or a pointer that has the node's value. The text "null" gives an empty one.
Boxed ToPointer(const JsonNode& node, const TypeInfo& type) {
  Boxed pointer = Boxed::Own(type, type.create());
  if (node.Value() == "null") return pointer;
  if (const Boxed target = node.ToObject(type.element()))
    type.add(pointer.Get(), [&](void* to) { Put(target, type.element(), to); });
  return pointer;
}

// Converts the text of a plain JSON value into a value of this type.
Boxed FromText(const TypeInfo& type, const std::string& text) {
  switch (type.kind) {
    case TypeKind::Bool:
      return Boxed(JsonNode::CastBool(text));
    case TypeKind::Byte:
      return Boxed(JsonNode::CastByte(text));
    case TypeKind::Short:
      return Boxed(JsonNode::CastShort(text));
    case TypeKind::UShort:
      return Boxed(JsonNode::CastUShort(text));
    case TypeKind::Int:
      return Boxed(JsonNode::CastInt(text));
    case TypeKind::UInt:
      return Boxed(JsonNode::CastUInt(text));
    case TypeKind::Long:
      return Boxed(JsonNode::CastLong(text));
    case TypeKind::ULong:
      return Boxed(JsonNode::CastULong(text));
    case TypeKind::Float:
      return Boxed(JsonNode::CastFloat(text));
    case TypeKind::Double:
      return Boxed(JsonNode::CastDouble(text));
    case TypeKind::Enum:
      return JsonNode::CastEnum(type, text);
    case TypeKind::Text:
      return Boxed(text);
    default:
      break;
  }
  LogError(FormatText("{0}不是基础类型，不能解析成为JsonData !", text));
  const std::size_t first = text.find_first_not_of('"');
  return Boxed(first == text.npos ? std::string() : text.substr(first, text.find_last_not_of('"') - first + 1));
}

Boxed Items(const JsonArray& array, const TypeInfo& type, const TypeInfo& element) {
  Boxed made = Boxed::Own(type, type.create());
  const auto put = [&](const JsonNodePtr& node, void* to) {
    Put(node ? node->ToObject(element) : Boxed(), type.element(), to);
  };
  if (type.kind == TypeKind::List) {
    for (const JsonNodePtr& node : array) type.add(made.Get(), [&](void* item) { put(node, item); });
    return made;
  }
  if (array.list.size() != type.length) throw WrongType("the array has another length");
  std::size_t index = 0;
  type.each(made.Get(), [&](const void* item) { put(array.list[index++], const_cast<void*>(item)); });
  return made;
}

Boxed Entries(const JsonClass& object, const TypeInfo& type, const TypeInfo& key, const TypeInfo& value) {
  Boxed made = Boxed::Own(type, type.create());
  for (const auto& [name, node] : object) {
    const Boxed madeKey = Boxed::Own(type.key(), type.key().create());
    Put(JsonClass::GetKey_ByString(key, name), type.key(), madeKey.Get());
    type.addEntry(made.Get(), madeKey.Get(),
                  [&](void* to) { Put(node ? node->ToObject(value) : Boxed(), type.element(), to); });
  }
  return made;
}

// Sets the member called `name`. If a field and a property have this name, sets the field.
void FillMember(const Boxed& object, const std::string& name, const JsonNodePtr& node) {
  for (const bool isProperty : {false, true}) {
    bool found = false;
    object.Type().EachMember(object.Get(), [&](const MemberInfo& member, void* owner) {
      if (found || member.isStatic || member.IsProperty() != isProperty || member.name != name || !member.CanWrite())
        return;
      found = true;
      member.Write(owner, [&](void* to) { Put(node ? node->ToObject(member.type()) : Boxed(), member.type(), to); });
    });
    if (found) return;
  }
}

// --- Converting objects into trees ---

JsonNodePtr ToNode(const TypeInfo& type, const void* from, int depth);

JsonNodePtr NodeOfClass(const TypeInfo& type, const void* from, int depth) {
  auto object = std::make_shared<JsonClass>();
  for (const bool isPublic : {true, false})
    for (const bool isProperty : {true, false})
      type.EachMember(const_cast<void*>(from), [&](const MemberInfo& member, void* owner) {
        if (member.isPublic != isPublic || member.IsProperty() != isProperty) return;
        if (member.isStatic || !member.CanRead() || !InJson(member)) return;
        member.Read(owner,
                    [&](const void* value) { object->Add(member.name, ToNode(member.type(), value, depth + 1)); });
      });
  return object;
}

JsonNodePtr NodeOfMap(const TypeInfo& type, const void* from, int depth) {
  auto object = std::make_shared<JsonClass>();
  type.eachEntry(from, [&](const void* key, const void* value) {
    const JsonNodePtr name = ToNode(type.key(), key, depth + 1);
    object->Add(name ? name->Value() : "", ToNode(type.element(), value, depth + 1));
  });
  return object;
}

JsonNodePtr ToNode(const TypeInfo& type, const void* from, int depth) {
  if (depth > kMaxDepth) throw JsonError("too deep");
  switch (type.kind) {
    case TypeKind::Text:
      return std::make_shared<JsonData>(*static_cast<const std::string*>(from));
    case TypeKind::Enum:
      return std::make_shared<JsonData>(LoadEnum(type, from));
    case TypeKind::Class:
      return NodeOfClass(type, from, depth);
    case TypeKind::Map:
      return NodeOfMap(type, from, depth);
    case TypeKind::Pointer: {
      JsonNodePtr target;
      type.each(from, [&](const void* value) { target = ToNode(type.element(), value, depth + 1); });
      return target;
    }
    case TypeKind::Array:
    case TypeKind::List: {
      auto array = std::make_shared<JsonArray>();
      type.each(from, [&](const void* item) { array->list.push_back(ToNode(type.element(), item, depth + 1)); });
      return array;
    }
    default:
      break;
  }
  JsonNodePtr data;
  if (type.kind != TypeKind::Char && type.kind != TypeKind::SByte)
    VisitNumber(type.kind,
                [&]<class N>(std::type_identity<N>) { data = std::make_shared<JsonData>(LoadNumber<N>(from)); });
  if (!data) LogError(FormatText("Type = {0}, 不支持序列化的变量类型!", type.Name()));
  return data;
}

}  // namespace

Boxed JsonData::ToObject(const TypeInfo& rType) const {
  const TypeInfo& type = ITypeRedirect::GetRedirectType(rType);
  return type.kind == TypeKind::Pointer ? ToPointer(*this, type) : FromText(type, value);
}

Boxed JsonArray::ToObject(const TypeInfo& rType) const {
  const TypeInfo& type = ITypeRedirect::GetRedirectType(rType);
  if (type.kind == TypeKind::Pointer) return ToPointer(*this, type);
  return type.kind == TypeKind::List || type.kind == TypeKind::Array ? Items(*this, type, type.element()) : Boxed();
}

Boxed JsonArray::ToList(const TypeInfo& rListType, const TypeInfo& rElemType) const {
  const TypeInfo& type = ITypeRedirect::GetRedirectType(rListType);
  return type.kind == TypeKind::List || type.kind == TypeKind::Array ? Items(*this, type, rElemType) : Boxed();
}

Boxed JsonClass::ToObject(const TypeInfo& rType) const {
  const TypeInfo& type = ITypeRedirect::GetRedirectType(rType);
  if (type.kind == TypeKind::Pointer) return ToPointer(*this, type);
  if (type.kind == TypeKind::Map) return Entries(*this, type, type.key(), type.element());
  if (type.kind != TypeKind::Class) return {};
  Boxed object = ReflectionAssist::Construct(type);
  for (const auto& [name, node] : dict) FillMember(object, name, node);
  return object;
}

Boxed JsonClass::ToDict(const TypeInfo& rDictType, const TypeInfo& rKeyType, const TypeInfo& rValueType) const {
  const TypeInfo& type = ITypeRedirect::GetRedirectType(rDictType);
  return type.kind == TypeKind::Map ? Entries(*this, type, rKeyType, rValueType) : Boxed();
}

Boxed JsonClass::GetKey_ByString(const TypeInfo& rKeyType, std::string_view rKeyStr) {
  if (rKeyType.kind == TypeKind::Int) return Boxed(NumberOr<std::int32_t>(rKeyStr));
  if (rKeyType.kind == TypeKind::Long) return Boxed(NumberOr<std::int64_t>(rKeyStr));
  return Boxed(std::string(rKeyStr));
}

JsonNodePtr JsonParser::ToJsonNode(const Boxed& rObject) {
  return rObject ? ToNode(rObject.Type(), rObject.Get(), 0) : nullptr;
}

}  // namespace Tavo::Core
