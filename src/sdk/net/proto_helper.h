#pragma once
// Encodes and parses messages, at once or on two background threads. Main thread only.

#include <optional>
#include <string>
#include <string_view>

#include "engine/task.h"
#include "protocol/message.h"

// One thread encodes, one parses, each in the order of the calls. The result always arrives in the next frame, at the
// same point of the game in every run.
namespace NativeProtoHelper {

Task<msg::Any> DeSerializeAsync(const msg::MessageType& type, std::string bytes);
Task<std::optional<std::string>> SerializeAsync(msg::Any message);
void Pause(bool paused);  // calls are queued while paused

}  // namespace NativeProtoHelper

namespace ProtoHelper {

// Encodes a message. Empty: it is none, or can't be encoded.
std::string Serialize(const msg::Message& message) noexcept;
std::string Serialize(const msg::Any& message) noexcept;
// Encodes a message, and throws if that fails.
inline std::string SerializeToByteStr(const msg::Message& message) { return msg::Serialize(message); }

// Parses a message. None: malformed bytes. Missing required fields are accepted.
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
// Encodes a message, which must not change until the result is here. None: it can't be encoded.
inline Task<std::optional<std::string>> SerializeAsync(msg::Any message) {
  return NativeProtoHelper::SerializeAsync(std::move(message));
}

}  // namespace ProtoHelper
