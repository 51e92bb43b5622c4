#pragma once
// Constants of the whole game: kinds of rankings, settings, kinds of logins. Goods: api/goods_ids.h.

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Define {

namespace C_Common {

inline constexpr int TestNewThemeID = 1062;
inline constexpr bool TestPackage = false;
inline constexpr bool ConstOffGame = false;
inline constexpr bool RealGame = true;
inline constexpr int BanGames[] = {15, 18, 9999};
inline constexpr int LoginTip = 1;
inline constexpr int GameEntryType_Android = 1, GameEntryType_Ios = 2, GameEntryType_All = 3;
inline constexpr int SocialProgressWait = 300000;
// true while a game that the whole table plays has paused the machine
inline bool IsEnterSocial = false;
inline constexpr int DftHeadFrameIdx = 0, DftHeadThemeIdx = 0;
inline constexpr int FeatureThemeLst[] = {10070};
inline constexpr int FeaturePlayIDLst[] = {170};
inline constexpr int FrameLst[] = {40001, 40002, 40003, 40004, 40005, 40006, 40007,
                                   40008, 40009, 40010, 40011, 40012, 40014};
inline constexpr int CommonHeadID_MIN = 10, CommonHeadID_MAX = 32;
inline constexpr int NewPassHeadID_MIN = 41001, NewPassHeadID_MAX = 41017;
inline constexpr int HallTheme_MIN = 43001, HallTheme_MAX = 43010;
inline constexpr int QuestStampLst[] = {30006, 30007, 30008, 30009, 30010, 30011, 30012};

// Names of the resources for the pass of a new machine.
struct NewThemePass {
  int themeId;
  std::string_view bundle, play, tool, subType, headId;
};
inline constexpr NewThemePass NewThemePassDic[] = {
    {1068, "modules_newslotspass_theme_theme1045_prefabs", "play_1045", "tool_1045", "0", "41017"},
    {1065, "modules_newslotspass_theme_theme1058_prefabs", "play_1058", "tool_1058", "1", "41016"},
};
const NewThemePass* FindNewThemePass(int themeId);  // returns null if the machine has no pass

enum class RankType {
  Rank = 101,
  QuestRank,
  BuildDream,
  BLevelRank,
  ThreeDRank,
  ClubLeagueRank,
  ClubMemberRank,
  HalloweenRank
};
enum class PropUsesType { Default, Frame, SpecialHead, Theme };
namespace ViewSeat {
inline constexpr int SeatMine = 0, SeatOther1 = 1, SeatOther2 = 2, SeatOther3 = 3, SeatOther4 = 4, SeatOther5 = 5;
}
enum class EnumCollectSys { WorldHunt = 1, ThreeDExtraBet };
}  // namespace C_Common

namespace LocalValue {
inline constexpr int LobbyShowIconInterval = 5;
}
namespace VideoPlayPlatVer {
inline constexpr int Version = 101360;
}

namespace C_UILogin {
namespace LoginType {
inline constexpr std::string_view guest_88 = "guest_88", apple = "apple", phone_88 = "phone_88", fb_88 = "fb_88",
                                  gmail_88 = "gmail_88";
}
namespace LoginBindType {
inline constexpr int fb_88 = 1, apple = 2, gmail_88 = 3;
}
}  // namespace C_UILogin

namespace C_BaseTheme {
enum BonusType : std::uint8_t { MapWheel = 1, MapFreeGame };
namespace WinContentType {
inline constexpr int BigWin = 1, Feature = 2;
}
}  // namespace C_BaseTheme

namespace C_Error {
// Returns the text for a result code of the server. None if the code is unknown.
const std::string_view* ServerErrorText(int code);
}  // namespace C_Error

namespace C_UIChat {
inline constexpr std::string_view STR_CHAT_COMMON[] = {
    "WOW!", "OMG!",    "GOOD LUCK!", "Awesome!",        "Add me",           "Give me a like!",
    "Bye~", "Cheers~", "Thanks!",    "Hello everyone!", "Congratulations!",
};
}

}  // namespace Define
