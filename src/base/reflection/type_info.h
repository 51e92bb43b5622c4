#pragma once
// Information on a type at run time, made from the type's table of members (see members.h).

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "base/reflection/members.h"

// The kind of a type. Decimal is a 128-bit number that is stored, but not used for calculations. Pointer stands for
// optionals, too.
enum class TypeKind {
  Bool,
  Char,
  SByte,
  Byte,
  Short,
  UShort,
  Int,
  UInt,
  Long,
  ULong,
  Float,
  Double,
  Decimal,
  Text,
  Enum,
  Pointer,
  Array,
  List,
  Map,
  Class
};

struct TypeInfo;
class Boxed;
using TypeGetter = const TypeInfo& (*)();
using ReadValue = std::function<void(const void* value)>;
using WriteValue = std::function<void(void* value)>;
using ReadEntry = std::function<void(const void* key, const void* value)>;

struct MarkInfo {
  const Attribute* mark = nullptr;
  std::unique_ptr<Attribute> (*create)() = nullptr;  // makes a copy of `mark`
};

// A member of a class. It is a field, or a property: a value that functions read and set.
struct MemberInfo {
  std::string_view name;
  TypeGetter type = nullptr;
  bool isPublic = true;
  bool isStatic = false;
  bool isInherited = false;  // true if the member is declared in a base class
  std::span<const MarkInfo> marks;
  void* (*field)(void* object) = nullptr;
  Boxed (*get)(void* object) = nullptr;
  void (*set)(void* object, void* value) = nullptr;  // sets the property; `value` is moved and not copied

  bool IsProperty() const { return !field; }
  bool CanRead() const { return field || get; }
  bool CanWrite() const { return field || set; }
  // Read passes the member's value to `read`. Write lets `write` change the value. The value's address is valid only
  // during the call.
  void Read(const void* object, const ReadValue& read) const;
  void Write(void* object, const WriteValue& write) const;
};

struct BaseInfo {
  TypeGetter type;
  void* (*cast)(void* object);
  bool isInterface;
};

struct ConstructorInfo {
  std::span<const TypeGetter> parameters;
  bool isPublic = true;
  void* (*create)(std::span<void* const> arguments) = nullptr;
};

struct MethodInfo {
  std::string_view name;
  bool isPublic = true;
  bool isStatic = false;
  std::span<const TypeGetter> parameters;
  Boxed (*call)(void* object, std::span<void* const> arguments) = nullptr;
};

struct EnumName {
  std::string_view name;
  std::int64_t value;
};

struct TypeInfo {
  TypeKind kind;
  const std::type_info* id;
  bool isAbstract = false;

  // Functions that make, destroy and move a value of this type. Null if the type doesn't allow it.
  void* (*create)() = nullptr;
  void (*destroy)(void* value) = nullptr;
  void (*move)(void* to, void* from) = nullptr;

  // The integer type in which a number or an enumeration is stored.
  TypeKind underlying{};
  std::span<const EnumName> enumNames;

  // For pointers, arrays, lists and maps: the types of their items and keys, and functions that access them.
  TypeGetter element = nullptr;
  TypeGetter key = nullptr;
  bool isDict = false;     // a Dict, the base library's own map
  std::size_t length = 0;  // number of items of an array
  void (*clear)(void* container) = nullptr;
  void (*each)(const void* container, const ReadValue& read) = nullptr;
  void (*add)(void* container, const WriteValue& write) = nullptr;
  // Makes the pointer point to `target`. Returns false if `target` has another type.
  bool (*point)(void* pointer, const Boxed& target) = nullptr;
  void (*eachEntry)(const void* map, const ReadEntry& read) = nullptr;
  void (*addEntry)(void* map, const void* key, const WriteValue& write) = nullptr;

  // For classes: what the class itself declares, without the members of its base classes.
  std::span<const BaseInfo> bases;
  std::span<const MemberInfo> members;  // properties first, then fields
  std::span<const ConstructorInfo> constructors;
  std::span<const MethodInfo> methods;
  std::span<const MarkInfo> marks;

  std::string Name() const;      // e.g. "Row"
  std::string FullName() const;  // e.g. "Theme10000.Row"
  const TypeInfo* Base() const;  // the base class, or null
  bool IsNumber() const { return kind <= TypeKind::Decimal; }
  // Casts the object to the type `to`. Null if `to` is neither this type nor one of its base classes.
  void* Cast(void* object, const TypeInfo& to) const;
  bool DerivesFrom(const TypeInfo& base) const;  // true also for the type itself
  // Visits all members, those of base classes first. `visit` gets the part of the object that has the member.
  void EachMember(void* object, const std::function<void(const MemberInfo& member, void* object)>& visit) const;
};

template <class T>
const TypeInfo& TypeOf();

// Returns the name of an enumeration's value, such as "Red" for Color::Red. Empty if the value has no name.
template <class Enum>
std::string_view ValueName(Enum value) {
  for (const EnumName& name : TypeOf<Enum>().enumNames)
    if (name.value == std::int64_t(value)) return name.name;
  return {};
}

struct WrongType : std::logic_error {
  using std::logic_error::logic_error;
};

// A value whose type is only known at run time. Copies share the value. May be empty.
class Boxed {
 public:
  Boxed() = default;
  template <class T>
  requires(!std::same_as<std::decay_t<T>, Boxed>)
  explicit Boxed(T&& value) : Boxed(Own(TypeOf<std::decay_t<T>>(), new std::decay_t<T>(std::forward<T>(value)))) {}
  Boxed(const TypeInfo& type, std::shared_ptr<void> value) : type_(value ? &type : nullptr), value_(std::move(value)) {}
  // Takes ownership of an object that TypeInfo::create has made.
  static Boxed Own(const TypeInfo& type, void* value) { return {type, std::shared_ptr<void>(value, type.destroy)}; }
  // Refers to an object without owning it.
  template <class T>
  static Boxed Refer(T& object) {
    return {TypeOf<T>(), {std::shared_ptr<void>(), &object}};
  }

  explicit operator bool() const { return type_ != nullptr; }
  const TypeInfo& Type() const;
  void* Get() const { return value_.get(); }
  // Returns a part of this value, such as a field. While the part is used, the whole value stays in memory.
  Boxed Part(const TypeInfo& type, void* part) const { return {type, std::shared_ptr<void>(value_, part)}; }
  template <class T>
  std::shared_ptr<T> Try() const {
    void* found = type_ ? type_->Cast(value_.get(), TypeOf<T>()) : nullptr;
    return found ? std::shared_ptr<T>(value_, static_cast<T*>(found)) : nullptr;
  }
  template <class T>
  T& As() const {
    if (const auto found = Try<T>()) return *found;
    throw WrongType("a value is no " + TypeOf<T>().Name());
  }

 private:
  const TypeInfo* type_ = nullptr;
  std::shared_ptr<void> value_;
};

#include "base/reflection/type_info_rows.h"
