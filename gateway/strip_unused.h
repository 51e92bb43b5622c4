#pragma once
#include "protocol/message.h"

// Removes all fields that the game doesn't need from an encoded message. So the game can't begin to rely on them.
std::string StripUnused(const msg::MessageType& type, std::string_view bytes);
inline std::string StripUnused(const msg::Message& message) {
  return StripUnused(msg::TypeOf(message), msg::Serialize(message));
}
