#pragma once
// Keys under which values are saved on the device.

#include <string_view>

namespace Define {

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

}  // namespace Define
