#pragma once
#include "protocol/message.h"

// Another server may leave out what the game has no need for. This one always does, so that the game never comes to rely
// on it: the message's encoding without those fields.
std::string Needed(const msg::Message& message);
