#pragma once
// Access to a message's fields by their field table, for the codec and similar code.

#include "protocol/message.h"

namespace msg {

struct Access {
  // The struct's member for the field: a Value<T>, an Any or a std::vector.
  template <class T, class M>
  static auto& At(M& message, const FieldInfo& field) {
    using Byte = std::conditional_t<std::is_const_v<M>, const char, char>;
    using Member = std::conditional_t<std::is_const_v<M>, const T, T>;
    return *reinterpret_cast<Member*>(reinterpret_cast<Byte*>(&message) + field.offset);
  }

  // Adds `count` empty references to a list of messages.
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

// Calls f with a default value of the field's C++ type. Not for messages.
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

// The unknown fields, grouped by number, and within a number by wire type. The numbers are in the order of their first
// occurrence, which is used for writing, or ascending, for comparisons.
enum class Numbers { AsMet, Ascending };
std::string Grouped(std::string_view unknownFields, Numbers order);

}  // namespace msg
