// Messages between game and server, as plain structs. For each schema/NAME.proto, there is a header
// "protocol/NAME.msg.h" with a struct for each message, and the enumerations. This file has the types of the structs'
// members, and functions for messages.
//
//   #include "protocol/ThemeCommon/spins.msg.h"
//
//   auto spin = msg::Parse<Slot2::Rsp_Spin>(body);           // null if the body is malformed
//   if (spin && spin->freeGame) Show(spin->freeGame->freeSpins);
//   std::string body = msg::Serialize(Slot2::Req_Spin{.betCoin = 30000, .speed = 1.5});
//
// Good to know:
// - A header that only stores or passes a message, such as a msg::Sub<Slot2::Rsp_Spin>, needn't include NAME.msg.h.
//   This declaration is enough: namespace Slot2 { struct Rsp_Spin; }
// - Large schemas have several headers, by topic: "protocol/PlatData/gems.msg.h".
// - After `a.info = b.info`, both have the same sub-message, and a change in one shows in the other. To copy it, use
//   msg::Clone(*b.info).
// - m.wins[3] throws if the list is shorter, and m.info->coins throws if there is no info.
// - `if (m.coin)` is true if the value isn't 0, `m.coin.has()` is true if the field is set, and `if (m.info)` is true
//   if there is a sub-message.
// - `*m.coin` is the plain number. It is needed where C++ chooses a type by the argument: `std::max(*m.coin, x)`.
// - The numbers of commands are in "protocol/command_ids.h".
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace msg {

struct MessageType;
class Message;
template <class T>
class Sub;

const MessageType& TypeOf(const Message& message);

// The base of all messages. They can be moved, but not copied by value: the copy would have the same sub-messages as
// the original, so that a change in one would show in the other. Use Clone() instead.
class Message {
 public:
  explicit Message(const MessageType& type) noexcept : type_(&type) {}
  Message(Message&& other) noexcept : type_(other.type_), unknown_(std::move(other.unknown_)) {}
  Message& operator=(Message&& other) noexcept {
    unknown_ = std::move(other.unknown_);
    return *this;
  }

 private:
  friend class Any;
  friend struct Access;
  friend const MessageType& TypeOf(const Message& message) { return *message.type_; }

  const MessageType* type_;
  std::unique_ptr<std::string> unknown_;  // the bytes of received fields that are missing in the schema
  std::uint32_t holders_ = 0;             // number of references; not atomic, because only one thread uses a message
};

template <class T>
struct MessageOf : Message {
  MessageOf() noexcept : Message(T::kType) {}
};

// Thrown by `->` and `*` if there is no sub-message.
struct AbsentMessage : std::runtime_error {
  explicit AbsentMessage(const MessageType& type);
  const MessageType& type;
};

// A shared reference to a message of any type. May be empty.
class Any {
 public:
  Any() noexcept = default;
  Any(const Any& other) noexcept : message_(other.message_) {
    if (message_) ++message_->holders_;
  }
  Any(Any&& other) noexcept : message_(std::exchange(other.message_, nullptr)) {}
  Any& operator=(Any other) noexcept {
    std::swap(message_, other.message_);
    return *this;
  }
  ~Any() {
    if (message_ && --message_->holders_ == 0) Destroy(message_);
  }

  Message* get() const noexcept { return message_; }
  bool has() const noexcept { return message_ != nullptr; }
  explicit operator bool() const noexcept { return has(); }
  void clear() noexcept { *this = Any(); }

  // Returns the message as a T. Empty if it has another type.
  template <class T>
  Sub<T> as() const noexcept {
    return message_ && message_->type_ == &T::kType ? Sub<T>(*this) : Sub<T>();
  }

 protected:
  friend struct Access;
  explicit Any(Message* owned) noexcept : message_(owned) { ++message_->holders_; }
  static void Destroy(Message* message) noexcept;

  Message* message_ = nullptr;
};

// A shared reference to a message of type T. May be empty. A copy refers to the same message, so that a change through
// one reference is seen through all of them. Code that only declares, copies or destroys a Sub<T> needn't include T's
// header.
//
// A Sub<const T> only reads the message, but not deeply: what the message's own Subs refer to can be changed.
template <class T>
class Sub : public Any {
 public:
  Sub() noexcept = default;
  Sub(std::nullptr_t) noexcept {}
  template <class Written>
  requires(!std::same_as<Written, T> && std::same_as<const Written, T>)
  Sub(const Sub<Written>& other) noexcept : Any(other) {}
  Sub(T&& value) : Any(new T(std::move(value))) {}

  T* get() const noexcept { return static_cast<T*>(message_); }
  T& operator*() const {
    if (!message_) throw AbsentMessage(T::kType);
    return static_cast<T&>(*message_);
  }
  T* operator->() const { return &**this; }

  // Returns the message. If there is none, makes an empty one first.
  T& ensure() {
    if (!message_) *this = T{};
    return **this;
  }

 private:
  friend class Any;
  explicit Sub(const Any& any) noexcept : Any(any) {}
};

// Thrown by `[]`, `front` and `back` if the list has no such item.
struct AbsentItem : std::runtime_error {
  AbsentItem(std::size_t place, std::size_t size);
};

// A repeated field. Unlike std::vector, it throws for an index beyond its end.
template <class T>
class List : public std::vector<T> {
  using Items = std::vector<T>;

 public:
  using Items::Items;
  List() noexcept = default;
  List(const Items& items) : Items(items) {}
  List(Items&& items) noexcept : Items(std::move(items)) {}

  typename Items::reference operator[](std::size_t place) { return Items::operator[](Existing(place)); }
  typename Items::const_reference operator[](std::size_t place) const { return Items::operator[](Existing(place)); }
  typename Items::reference front() { return (*this)[0]; }
  typename Items::const_reference front() const { return (*this)[0]; }
  typename Items::reference back() { return (*this)[this->size() - 1]; }
  typename Items::const_reference back() const { return (*this)[this->size() - 1]; }

 private:
  std::size_t Existing(std::size_t place) const {
    if (place >= this->size()) throw AbsentItem(place, this->size());
    return place;
  }
};

// A default text from a schema, in a form that can be a template argument.
template <std::size_t N>
struct Text {
  char chars[N];
  constexpr Text(const char (&text)[N]) {
    for (std::size_t i = 0; i < N; ++i) chars[i] = text[i];
  }
  constexpr operator std::string_view() const { return {chars, N - 1}; }
};

// The data of a Field, without its functions.
template <class T>
struct Value {
  T value{};
  bool present = false;
};

// A field with a single number, truth value or text. As long as it isn't set, it has its default value. Setting it
// makes it present, even to the default value. `a.coin = b.coin` makes a.coin present even if b.coin isn't, because
// only the value is copied.
template <class T, auto... Default>
class Field : public Value<T> {
 public:
  Field() : Value<T>{T(Default...), false} {}
  template <std::convertible_to<T> U>
  requires(!std::same_as<std::remove_cvref_t<U>, Field>) Field(U&& value) : Value<T>{T(), true} {
    // No cast, so that the compiler reports (-Wshorten-64-to-32) a 64-bit value that may not fit.
    this->value = std::forward<U>(value);
  }
  Field(const Field& other) : Value<T>{other.value, true} {}
  Field(Field&&) noexcept = default;
  Field& operator=(const Field& other) {
    this->value = other.value;
    this->present = true;
    return *this;
  }
  Field& operator=(Field&&) noexcept = default;

  bool has() const noexcept { return this->present; }
  void clear() { *this = Field(); }

  operator const T&() const noexcept { return this->value; }
  const T& operator*() const noexcept { return this->value; }
  const T* operator->() const noexcept { return &this->value; }

  Field& operator+=(const T& by) { return *this = static_cast<T>(this->value + by); }
  Field& operator-=(const T& by) { return *this = static_cast<T>(this->value - by); }

  friend bool operator==(const Field& a, const Field& b) noexcept { return a.value == b.value; }
  template <class U>
  requires(!std::same_as<U, Field>) friend bool operator==(const Field& a, const U& b) {
    return a.value == b;
  }
};

// ---- Functions for messages ----

// Parses a message. Null if the bytes are malformed, or have more than 20,000 sub-messages and texts in lists.
Any Parse(const MessageType& type, std::string_view bytes) noexcept;

template <class T>
Sub<T> Parse(std::string_view bytes) noexcept {
  return Parse(T::kType, bytes).template as<T>();
}

// Returns the message as bytes, for sending. Throws std::length_error if they are more than 2 GiB.
std::string Serialize(const Message& message);

// Adds the fields of `from` to `to`, which must have the same type. A plain value replaces the old one, a list is
// appended, and sub-messages are merged in the same way.
void Merge(Message& to, const Message& from);

// Copies a message with all its sub-messages.
template <std::derived_from<Message> T>
Sub<T> Clone(const T& message) {
  Sub<T> copy = T{};
  Merge(*copy, message);
  return copy;
}

// True if both messages have the same type, values and unknown fields. A field that isn't set equals one that is set to
// its default value.
bool Equal(const Message& a, const Message& b);

// Returns a hash. Messages that are Equal have the same hash.
std::size_t Hash(const Message& message);

// The message as a line of JSON, such as { "cmd": 20017, "code": 5 }. It may contain secrets, so mask them before
// logging.
std::string ToText(const Message& message);

// ---- Types with which the generated code describes the schemas ----

enum class Kind : std::uint8_t { Int32, Int64, Bool, Float, Double, String, Bytes, Message };

// Functions on a List<Sub<T>>, for code that doesn't know T.
struct ListAccess {
  std::span<Any> (*extend)(void* list, std::size_t count);
  std::span<const Any> (*items)(const void* list);
};

struct EnumValue {
  std::int32_t number;
  const char* name;
};

struct EnumType {
  std::span<const EnumValue> values;
};

struct FieldInfo {
  std::uint16_t number;
  std::uint16_t offset;  // position of the field's member in the struct, in bytes
  Kind kind;
  bool repeated;
  const char* name;
  union {
    const EnumType* names = nullptr;  // for an Int32 field that stores an enumeration
    const MessageType* message;       // for a field that is a message
  };
  const ListAccess* list = nullptr;  // for a repeated field of messages
};

struct MessageType {
  std::string_view name;              // full name, such as "Slot2.Rsp_Spin"
  std::span<const FieldInfo> fields;  // sorted by their numbers
  Message* (*create)();
  void (*destroy)(Message*);
  char* (*write)(const Message&, class Output&, char* at);
};

struct FileType {
  std::string_view name;
  std::string_view schema;  // the schema as a serialized FileDescriptorProto, for libprotobuf
  std::span<const MessageType* const> messages;
};

template <class T>
constexpr MessageType Describe(std::string_view name, std::span<const FieldInfo> fields,
                               char* (*write)(const Message&, Output&, char*)) {
  return {name, fields, [] { return static_cast<Message*>(new T); }, [](Message* m) { delete static_cast<T*>(m); },
          write};
}

template <class T>
inline constexpr ListAccess kListOf = {[](void* list, std::size_t count) -> std::span<Any> {
                                         auto& items = *static_cast<std::vector<Sub<T>>*>(list);
                                         items.resize(items.size() + count);
                                         return {static_cast<Any*>(items.data()) + items.size() - count, count};
                                       },
                                       [](const void* list) -> std::span<const Any> {
                                         static_assert(sizeof(Sub<T>) == sizeof(Any));
                                         const auto& items = *static_cast<const std::vector<Sub<T>>*>(list);
                                         return {static_cast<const Any*>(items.data()), items.size()};
                                       }};

}  // namespace msg
