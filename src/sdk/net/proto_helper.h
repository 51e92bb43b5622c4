#pragma once
// Messages to bytes and back, at once or on two background workers. Main thread only.

#include <optional>
#include <string>
#include <string_view>

#include "engine/task.h"
#include "protocol/message.h"

// One worker encodes, one parses, each in the order in which it was asked. Who waits for a result goes on in the next
// frame, at the same point of the game in every run.
namespace NativeProtoHelper {

Task<msg::Any> DeSerializeAsync(const msg::MessageType& type, std::string bytes);
Task<std::optional<std::string>> SerializeAsync(msg::Any message);
void Pause(bool paused);  // what is asked for meanwhile waits

}  // namespace NativeProtoHelper

namespace ProtoHelper {

// Empty when the message cannot be encoded, or is none.
std::string Serialize(const msg::Message& message) noexcept;
std::string Serialize(const msg::Any& message) noexcept;
// Throws instead.
inline std::string SerializeToByteStr(const msg::Message& message) { return msg::Serialize(message); }

// None when the bytes are malformed. Required fields are not enforced.
inline msg::Any Deserialize(const msg::MessageType& type, std::string_view bytes) { return msg::Parse(type, bytes); }
template <class T>
msg::Sub<T> Deserialize(std::string_view bytes) {
  return msg::Parse<T>(bytes);
}
template <class T>
Task<msg::Sub<T>> DeserializeAsync(std::string bytes) {
  const msg::Any message = co_await NativeProtoHelper::DeSerializeAsync(T::kType, std::move(bytes));
  co_return message.as<T>();
}
// The message must not change until the bytes are there. None when it cannot be encoded.
inline Task<std::optional<std::string>> SerializeAsync(msg::Any message) {
  return NativeProtoHelper::SerializeAsync(std::move(message));
}

}  // namespace ProtoHelper
