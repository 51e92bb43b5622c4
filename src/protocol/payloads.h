#pragma once
// Messages that are sent as bytes inside others, with a type that depends on a number or name there. (If the type is
// known, msg::Parse<T>(bytes) is enough.)

#include "protocol/message.h"

namespace PlatEvent {
struct PropInfo;
}

enum class ServerPropType : std::int32_t { Stamp = 1, Normal = 2, Expire = 3, IsLandStamp = 4 };

// Parses an inventory entry: a StampProp, NormalProp, ExpireProp or IslandStampProp. None: unknown type, or malformed
// data.
msg::Any ReadProp(const PlatEvent::PropInfo& entry);

// The type of a table-wide game's message, by its class name, such as "slot2.TPlaySocial1"; null: no such type.
const msg::MessageType* FindPlay(std::string_view className);
