#pragma once
// Codes in the clubs' messages.

namespace ClubOperType {
enum : int { Create = 1, Change, Join, Exit };
}
namespace ClubOperMemType {
enum : int { BindAdmin = 1, UnBindAdmin, KickOut, Join, SelfKickOut, PostLeader };
}
namespace ClubChatOperType {
// Help: gives what another member asked for; Award: collects what others gave to the player.
enum : int { Help = 1, Award };
}  // namespace ClubChatOperType
namespace ClubChatType {
enum : int { Text, Emoji, Request };
}
namespace ClubChatItemHelpType {
enum : int { Coin, Stamp };
}
namespace ClubRoleIDType {
enum : int { Leader, Admin, Other };
}
namespace ClubHelpStatus {
enum : int { Open, Filled, Collected };
}
