#pragma once
// Parses messages that are sent as bytes inside another message, if a number or a name there says which type they have.
// If the type is known, use msg::Parse<T>(bytes) instead.

#include "protocol/message.h"

namespace PlatEvent {
struct PropInfo;
}

enum class ServerPropType : std::int32_t { Stamp = 1, Normal = 2, Expire = 3, IsLandStamp = 4 };

// Parses an entry of the player's inventory. The result is a StampProp, NormalProp, ExpireProp or IslandStampProp. Null
// if the entry has another type, or malformed data.
msg::Any ReadProp(const PlatEvent::PropInfo& entry);

// The message type for a table-wide game, by its class name, such as "slot2.TPlaySocial1". Null if there is none.
const msg::MessageType* FindPlay(std::string_view className);
