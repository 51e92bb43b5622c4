#pragma once
// Numbers of commands, for messages that no schema lists. Most of them are in the header of a message. Commands of the
// lobby and of the tables are sent inside another message, and the schemas list them: PlatEvent::PLAT_CMD_ID for the
// lobby (inside GamePrivateMsg), and Slot2::GAME_CMD_ID for tables (inside Pro_GameMsg).

#include <cstdint>

namespace vexosdk {

enum MsgCmdID : std::int32_t {
  CMD_ID_ERROR_MSG = 0,
  CMD_ID_LOGIN = 100,
  CMD_ID_USER_INFO = 102,
  CMD_ID_ALIVE = 105,
  CMD_ID_USER_CHG = 126,
  CMD_ID_INTERACTIVE_EXPR = 162,
  CMD_ID_INTERACTIVE_EXPR_EXT = 163,
  CMD_ID_ENTER_TABLE = 200,
  CMD_ID_CHAT = 202,
  CMD_ID_SITE_DOWN = 203,
  CMD_ID_STAND_UP = 204,
  CMD_ID_LEAVE_TABLE = 207,
  CMD_ID_READY = 208,
  CMD_ID_ADD_PLAYER = 210,
  CMD_ID_UPDATE_PLAYER = 211,
  CMD_ID_PLAYER_LEAVE = 212,
  CMD_ID_TRUSTEE = 217,
  CMD_ID_ON_TRUSTEE = 218,
  CMD_ID_CHANGE_TABLE = 221,
  CMD_ID_KICKET_USER = 222,
  CMD_ID_DISSOLVE = 223,
  CMD_ID_ON_DISSOLVE = 224,
  CMD_ID_PLATEXIT = 234,
  CMD_ID_START_GAME = 300,
  CMD_ID_GAME_MESSAGE = 302,
  CMD_ID_KICKED = 303,
  CMD_ID_GAME_END = 305,
  CMD_ID_GAME_CFG = 315,
  CMD_ID_GAME_V2_CFG = 317,
  CMD_ID_PLAT_READY = 319,
  CMD_ID_PRIVATE = 320,
  CMD_ID_USER_UPDATEUSERINFO = 323,
};

}  // namespace vexosdk

namespace basehall {

enum MsgCmdID : std::int32_t {
  CMD_ID_DailyGiving_NewUserNotifyMsg = 106,
  CMD_ID_DailyGiving_PushDialogBoxMsg = 107,
  CmdIDMailsListMsg = 131,
  CmdIDDelMailsMsg = 132,
  CmdIDSimpleMailListMsg = 340,
  CmdIDMailAddMsg = 341,
  CmdIDGetMailGivingMsg = 342,
  CmdIDMailReadMsg = 343,
  CmdIDGetMailIdMsg = 344,
};

}  // namespace basehall

namespace PlatEvent {

// Commands of the lobby that are missing in the schema's list, PLAT_CMD_ID.
enum OtherCmdID : std::int32_t {
  NOTIFY_USER_DATA_READY_TOO = 10009,  // means the same as NOTIFY_USER_DATA_READY
  NOTIFY_ENTER_TABLE_FAILED = 14050,
  CMD_ID_Achieve_ReqGetAchievePoint = 15030,
};

}  // namespace PlatEvent

namespace Slot2 {

enum OtherCmdID : std::int32_t {
  CMD_ID_ThemeNet_NotifySocialData = 1103,  // the server sends it in two machines, but the game ignores it
};

}  // namespace Slot2
