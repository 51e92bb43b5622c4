#pragma once
// Converts messages into bytes and back. Call these functions on the main thread; those with "Async" in their name do
// the work on another thread.

#include <optional>
#include <string>
#include <string_view>

#include "engine/task.h"
#include "protocol/message.h"

// Encodes messages on one thread and parses them on another. The result always arrives in the next frame.
namespace NativeProtoHelper {

Task<msg::Any> DeSerializeAsync(const msg::MessageType& type, std::string bytes);
Task<std::optional<std::string>> SerializeAsync(msg::Any message);
void Pause(bool paused);  // true: calls are queued until Pause(false)

}  // namespace NativeProtoHelper

namespace ProtoHelper {

// Encodes a message. Returns an empty string if the message is null or can't be encoded.
std::string Serialize(const msg::Message& message) noexcept;
std::string Serialize(const msg::Any& message) noexcept;
// Converts a message into bytes. Throws if that fails.
inline std::string SerializeToByteStr(const msg::Message& message) { return msg::Serialize(message); }

// Parses a message. Returns null if the bytes are malformed, but not if required fields are missing.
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
// Encodes a message on another thread. The message must not change until the result arrives. Returns none if the
// message can't be encoded.
inline Task<std::optional<std::string>> SerializeAsync(msg::Any message) {
  return NativeProtoHelper::SerializeAsync(std::move(message));
}

}  // namespace ProtoHelper
