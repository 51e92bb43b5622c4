#pragma once
// Reads and changes a message's fields by its field table, for code that works with all types of messages.

#include "protocol/message.h"

namespace msg {

struct Access {
  // The member of the message's struct that stores this field: a Value<T>, an Any or a std::vector.
  template <class T, class M>
  static auto& At(M& message, const FieldInfo& field) {
    using Byte = std::conditional_t<std::is_const_v<M>, const char, char>;
    using Member = std::conditional_t<std::is_const_v<M>, const T, T>;
    return *reinterpret_cast<Member*>(reinterpret_cast<Byte*>(&message) + field.offset);
  }

  // Adds `count` empty references to a repeated field of messages.
  static std::span<Any> Extend(Message& message, const FieldInfo& field, std::size_t count) {
    return field.list->extend(&At<char>(message, field), count);
  }
  static std::span<const Any> Items(const Message& message, const FieldInfo& field) {
    return field.list->items(&At<char>(message, field));
  }

  static std::unique_ptr<std::string>& Unknown(Message& message) { return message.unknown_; }
  static std::string_view Unknown(const Message& message) {
    return message.unknown_ ? std::string_view(*message.unknown_) : std::string_view();
  }

  static Any Create(const MessageType& type) { return Any(type.create()); }
};

// Calls `f` with a default value of the C++ type that this kind of field has. Can't be used for fields that are
// messages.
template <class F>
decltype(auto) WithType(Kind kind, F&& f) {
  switch (kind) {
    case Kind::Int32:
      return f(std::int32_t{});
    case Kind::Int64:
      return f(std::int64_t{});
    case Kind::Bool:
      return f(bool{});
    case Kind::Float:
      return f(float{});
    case Kind::Double:
      return f(double{});
    default:
      return f(std::string{});
  }
}

// Sorts the bytes of unknown fields by their number, and then by their type. `order` is the order of the numbers: AsMet
// is the order in which they first occur, for writing; Ascending is for comparing messages.
enum class Numbers { AsMet, Ascending };
std::string Grouped(std::string_view unknownFields, Numbers order);

}  // namespace msg
