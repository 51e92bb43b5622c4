#pragma once
#include "protocol/message.h"

// Another server may leave out what the game has no need for. This one always does, so that the game never comes to
// rely on it: the message's bytes without those fields.
std::string Needed(const msg::MessageType& type, std::string_view bytes);
inline std::string Needed(const msg::Message& message) { return Needed(msg::TypeOf(message), msg::Serialize(message)); }
