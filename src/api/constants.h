#pragma once
// The game's fixed vocabulary: goods, props, rank types, settings and the names of storage keys.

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
inline bool IsEnterSocial = false;  // set by the table's social layer
inline constexpr int DftHeadFrameIdx = 0, DftHeadThemeIdx = 0;
inline constexpr int FeatureThemeLst[] = {10070};
inline constexpr int FeaturePlayIDLst[] = {170};
inline constexpr int FrameLst[] = {40001, 40002, 40003, 40004, 40005, 40006, 40007,
                                   40008, 40009, 40010, 40011, 40012, 40014};
inline constexpr int CommonHeadID_MIN = 10, CommonHeadID_MAX = 32;
inline constexpr int NewPassHeadID_MIN = 41001, NewPassHeadID_MAX = 41017;
inline constexpr int HallTheme_MIN = 43001, HallTheme_MAX = 43010;
inline constexpr int QuestStampLst[] = {30006, 30007, 30008, 30009, 30010, 30011, 30012};

// What the pass of a new machine is made of.
struct NewThemePass {
  int themeId;
  std::string_view bundle, play, tool, subType, headId;
};
inline constexpr NewThemePass NewThemePassDic[] = {
    {1068, "modules_newslotspass_theme_theme1045_prefabs", "play_1045", "tool_1045", "0", "41017"},
    {1065, "modules_newslotspass_theme_theme1058_prefabs", "play_1058", "tool_1058", "1", "41016"},
};
const NewThemePass* FindNewThemePass(int themeId);  // none when the machine has no pass

enum class GoodsShowType { Coin = 10000, Diamon = 20000 };
enum class GoodsInfoType { Prop = 1, Gold, Diamond = 6, ShiWu = 20, rmbDavuvaHBQuan = 18, Stamp = 70 };
enum class PluginBootState {
  StampBagGuide = 6,
  JouneyGuide = 8,
  QuestGuide,
  StampBookFullGuide = 11,
  StampBookGuide = 14,
  RankGuide,
  QuestPush
};
namespace GoodsCfgType {
enum : int {
  MissionPoint = -5,
  Energy = -4,
  Fast = -3,
  AutoSpin = -2,
  Lottery = -1,
  GOLD = 1,
  DIAMOND = 2,
  STAMP = 3,
  Prop = 4,
  Buff = 5,
  ShiWu = 6,
  ShopStamp = 7,
  MergeProp = 20001,
};
}
enum class PropId {
  VERSATILE_STAMPS = 1,
  DOUBLE_EXP,
  DOUBLE_COIN,
  NEW_PUB,
  LOUNGE_PASS,
  COUPON,
  PigCoupon,
  MYSTIC_STAMPS
};
namespace SubPropID {
inline constexpr int Double = 0, X5 = 5, X5_EXP = 5, X5_COIN = 5;
}
namespace GoodsID {
enum : int {
  LoungeCard = 5,
  VIP = 10001,
  MISSIONPASS = 10002,
  GAMEMASTER = 10003,
  NormalStamp = 10004,
  GoldStamp = 10005,
  RainbowStamp = 10006,
  MergeProp = 20001,
  MergeProp1 = 20002,
  MergeProp2 = 20003,
  MergeProp3 = 20004,
  ExchangeCoin = 30001,
  ShopTreasure = 30002,
  SignTreasure = 30003,
  MissionTreasure = 30004,
  BuyTreasure = 30005,
  IslandSplinter = 30006,
  IslandWildStamp = 30007,
  IslandGreenStamp = 30008,
  IslandBlueStamp = 30009,
  IslandPurpleStamp = 30010,
  IslandGoldStamp = 30011,
  IslandGoldPassExchange = 30012,
  NewTaskPoint = 30014,
  HalloweenTheme = 43001,
  Skip = 100001,
  DoubleSpin = 100002,
  LoungePoint = 100010,
  BuidDreamBox_1 = 100011,
  BuidDreamBox_2 = 100012,
  BuidDreamBox_3 = 100013,
  BuidDreamBox_4 = 100014,
  BuidDreamBox_5 = 100015,
  BuildDreamRankPoint = 100016,
  ShopGashapon_1 = 100017,
  ShopGashapon_2 = 100018,
  ShopGashapon_3 = 100019,
  HalloweenPassExp = 100020,
  HalloweenSliverMarble = 100021,
  HalloweenGoldMarble = 100022,
};
}
enum class PropExpireID { Magic = 1 };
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
enum class PopWindowType { FBInvite };
enum class PropUsesType { Default, Frame, SpecialHead, Theme };
namespace ViewSeat {
inline constexpr int SeatMine = 0, SeatOther1 = 1, SeatOther2 = 2, SeatOther3 = 3, SeatOther4 = 4, SeatOther5 = 5;
}
enum class EnumCollectSys { WorldHunt = 1, ThreeDExtraBet };
// One-time flags of the player that the server keeps: each value is a bit's number.
enum class ClientStatusType {
  SET_HEAD = 1,
  QUEST_PUSH,
  QUEST_WILDGUIDE,
  QUEST_NEXTROUND,
  QUEST_ROOKIEGUIDE,
  LOUNGE_PASS,
  FBINVITE,
  FBCommon,
  InsInvite,
  RAZOVOSPIN = 8,
  RAZOVOWILD,
  RAZOVOGOLDWILD,
  NewVipTip,
  WaterPipeSpin,
  WaterPipeChange,
  ClubRankPop,
  VVipInvite,
  WishGemGetGuide,
  WishGemThemeGuide,
  WishGemMainGuide,
  WishGemUnlockGuide,
  MissionNotice,
  ServerUse1,
  ServerUse2,
  UIStampTip,
  UIGashaponPop,
  UIStampGuide,
  UIHalloweenMarble
};

}  // namespace C_Common

// Names under which the storage keeps its values.
namespace S_UIThemeUser {
inline constexpr std::string_view DianZan = "S_UIThemeUser_DianZan", LAST_LOGIN = "Last_Login";
inline constexpr std::string_view StampSave = "StampSave";
inline constexpr std::string_view JounerySave = "JounerySave";
inline constexpr std::string_view PopUISave = "PopUISave";
inline constexpr std::string_view PopUILimitSave = "PopUILimitSave";
inline constexpr std::string_view ThemeSpin = "ThemeSpin";
inline constexpr std::string_view SpinSpeedIndex = "SpinSpeedIndex";
inline constexpr std::string_view CLevelInfiShop = "CLevelInfiShop";
inline constexpr std::string_view PopRateUSTime = "PopRateUSTime";
inline constexpr std::string_view PopRateUSChoice = "PopRateUSChoice";
inline constexpr std::string_view PopRateStarTime = "PopRateStarTime";
inline constexpr std::string_view LoginExImg = "LoginExImg";
inline constexpr std::string_view LoginExImgLocalPath = "LoginExImgLocalPath";
inline constexpr std::string_view ThemeAutoSpin = "ThemeAutoSpin";
inline constexpr std::string_view ClickRankEntry = "ClickRankEntry";
inline constexpr std::string_view SelfRankIdx = "SelfRankIdx";
inline constexpr std::string_view TreasureFirstGet = "TreasureFirstGet";
inline constexpr std::string_view TreasureOpenDay = "TreasureOpenDay";
inline constexpr std::string_view TreasureMainGuide = "TreasureMainGuide";
inline constexpr std::string_view ClickTreasure = "ClickTreasure";
inline constexpr std::string_view ShopNewPlayerTip = "ShopNewPlayerTip";
inline constexpr std::string_view ShowAddBetTip = "ShowAddBetTip";
inline constexpr std::string_view QuestEntryRankCfg = "QuestEntryRankCfg";
inline constexpr std::string_view ServerCfg = "ServerCfg";
inline constexpr std::string_view ServerCfgHelpShift = "ServerCfgHelpShift";
inline constexpr std::string_view FBInvitePop = "FBInvitePop";
inline constexpr std::string_view WorldHuntTimes = "WorldHuntTimes";
inline constexpr std::string_view ExtraBetTimes_WH = "ExtraBetTimes_WH";
inline constexpr std::string_view ExtraBetTimes_3D = "ExtraBetTimes_3D";
inline constexpr std::string_view ThemeToolShow = "ThemeToolShow";
inline constexpr std::string_view ToolWaterPipeTipShow = "ToolWaterPipeTipShow";
inline constexpr std::string_view ToolWaterPipeTipSpinTimes = "ToolWaterPipeTipSpinTimes";
inline constexpr std::string_view ToolWaterPipeTipOpenTimes = "ToolWaterPipeTipOpenTimes";
inline constexpr std::string_view NewTaskShow = "NewTaskShow";
inline constexpr std::string_view EnterTableCommand = "EnterTableCommand";
inline constexpr std::string_view MaxBetTipShow = "MaxBetTipShow";
inline constexpr std::string_view MissionLegendPop = "MissionLegendPop";
inline constexpr std::string_view VersionTip = "VersionTip";
inline constexpr std::string_view PiggyCouponPop = "PiggyCouponPop";
inline constexpr std::string_view UIPiggySalePop = "UIPiggySalePop";
inline constexpr std::string_view PiggyCouponLst = "PiggyCouponLst";
inline constexpr std::string_view StampRoundGuide = "StampRoundGuide";
inline constexpr std::string_view WaterPipePopTimes = "WaterPipePopTimes";
inline constexpr std::string_view RepeatWinPopTimes = "RepeatWinPopTimes";
inline constexpr std::string_view RepeatWinPopCounts = "RepeatWinPopCounts";
inline constexpr std::string_view SpecialActive = "SpecialActive";
inline constexpr std::string_view UIShopSalePop = "UIShopSalePop";
}  // namespace S_UIThemeUser
namespace S_UITheme9 {
inline constexpr std::string_view ReSpinIndex = "ReSpinIndex", ReSpinTotalTimes = "ReSpinTotalTimes",
                                  ReSpinReTimes = "ReSpinReTimes";
}
namespace S_Common {
inline constexpr std::string_view UserData = "S_Common_UserData";
}
namespace S_Error {
inline constexpr std::string_view UserData = "S_Common_UserData";
}
namespace LocalSave {
inline constexpr std::string_view Avatars = "Avatars";
}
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
enum ReelType : std::uint8_t { reel_36_normal = 1, reel_35, reel_36, reel_46, reel_45 };
enum BonusType : std::uint8_t { MapWheel = 1, MapFreeGame };
enum class ReelStatus { STARTING, SPINNING, STOPPED_SPIN_1, STOPPED_SPIN_2, FINISHING };
namespace WinContentType {
inline constexpr int BigWin = 1, Feature = 2;
}
}  // namespace C_BaseTheme

namespace C_Error {
// The text for a server's result code; none for an unknown one.
const std::string_view* ServerErrorText(int code);
}  // namespace C_Error

namespace C_UIChat {
inline constexpr std::string_view STR_CHAT_COMMON[] = {
    "WOW!", "OMG!",    "GOOD LUCK!", "Awesome!",        "Add me",           "Give me a like!",
    "Bye~", "Cheers~", "Thanks!",    "Hello everyone!", "Congratulations!",
};
}

}  // namespace Define
