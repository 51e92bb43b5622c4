#pragma once
// Messages that travel as bytes inside others, where a kind or a name tells which they are. (Where the reader knows it
// anyway, msg::Parse<T>(bytes) is all it takes.)

#include "protocol/message.h"

namespace PlatEvent {
struct PropInfo;
}

enum class ServerPropType : std::int32_t { Stamp = 1, Normal = 2, Expire = 3, IsLandStamp = 4 };

// The StampProp, NormalProp, ExpireProp or IslandStampProp that an inventory entry holds; none when its kind is unknown
// or its data is malformed.
msg::Any ReadProp(const PlatEvent::PropInfo& entry);

// The type of a table-wide game's play, by its class name: "slot2.TPlaySocial" and the number of the game. Null when
// there is none.
const msg::MessageType* FindPlay(std::string_view className);
