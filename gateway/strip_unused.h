#pragma once
#include "protocol/message.h"

// Removes the fields that the game doesn't need from an encoded message, so that the game never relies on them.
std::string StripUnused(const msg::MessageType& type, std::string_view bytes);
inline std::string StripUnused(const msg::Message& message) {
  return StripUnused(msg::TypeOf(message), msg::Serialize(message));
}
