#pragma once
// Analytics: reports of what players do.

#include <string>
#include <string_view>

namespace Define::C_Report {

struct ReportData {
  std::string_view Module, Name;
  int Step = 0;
};

namespace UserAction {
inline constexpr ReportData SDKInitEnd{"", "SDKInitEnd", 5};
inline constexpr ReportData StartLogin{"", "StartLogin", 6};
inline constexpr ReportData LoginSuccess{"", "LoginSuccess", 7};
inline constexpr ReportData LoginFail{"", "LoginFail", 7};
inline constexpr ReportData PlatInfoSuccess{"", "PlatInfoSuccess", 8};
inline constexpr ReportData PreloadLobbyScene{"", "PreloadLobbyScene", 9};
inline constexpr ReportData EnterLobbyScene{"", "EnterLobbyScene", 10};
inline constexpr ReportData RequestEnterTable{"", "RequestEnterTable", 11};
inline constexpr ReportData PreloadGameScene{"", "PreloadGameScene", 12};
inline constexpr ReportData EnterGameScene{"", "EnterGameScene", 13};
inline constexpr ReportData GuideStart{"", "GuideStart", 14};
inline constexpr ReportData GuideFirstSpin{"", "GuideFirstSpin", 15};
inline constexpr ReportData GuideSecondSpin{"", "GuideSecondSpin", 16};
inline constexpr ReportData GuideSocial{"", "GuideSocial", 17};
inline constexpr ReportData GuideChangeBet{"", "GuideChangeBet", 18};
inline constexpr ReportData BackLobbyScene{"", "BackLobbyScene", 19};
inline constexpr ReportData RequestEnterTableTimeOut{"UserAction", "RequestEnterTableTimeOut", 0};
inline constexpr ReportData UserSocialQuit{"UserAction", "UserSocialQuit", 0};
}  // namespace UserAction

namespace ClickAction {
inline constexpr ReportData ClickClubShow{"ClubAction", "ClickClubShow"};
inline constexpr ReportData ClickClubCreateShow{"ClubAction", "ClickClubCreateShow"};
inline constexpr ReportData ClickClubCreateSure{"ClubAction", "ClickClubCreateSure"};
inline constexpr ReportData ClickClubReqCoin{"ClubAction", "ClickClubReqCoin"};
inline constexpr ReportData ClickClubReqStamp{"ClubAction", "ClickClubReqStamp"};
inline constexpr ReportData ClickClubInvite{"ClubAction", "ClickClubInvite"};
inline constexpr ReportData ClickClubExit{"ClubAction", "ClickClubExit"};
inline constexpr ReportData ClickRateStarShow{"RateStarAction", "ClickRateStarShow"};
inline constexpr ReportData ClickRateStarPoint{"RateStarAction", "ClickRateStarPoint"};
inline constexpr ReportData ClickRateUsShow{"RateUsAction", "ClickRateUsShow"};
inline constexpr ReportData ClickRateUsOK{"RateUsAction", "ClickRateUsOK"};
inline constexpr ReportData ChangeBetAction{"ChangeBetAction", "ChangeBetAction"};
inline constexpr ReportData ChangeShowAddBetAction{"ChangeShowAddBetAction", "ChangeShowAddBetAction"};
inline constexpr ReportData ChangeAddBetAction{"ChangeAddBetAction", "ChangeAddBetAction"};
inline constexpr ReportData ClickTheme{"ClickThemeAction", "ClickTheme"};
inline constexpr ReportData MoveTheme{"ClickThemeAction", "MoveTheme"};
inline constexpr ReportData ClickAutoSpinShow{"AutoSpinAction", "ClickAutoSpinShow"};
inline constexpr ReportData UIAutoSpinTrig{"AutoSpinAction", "UIAutoSpinTrig"};
inline constexpr ReportData BtnAutoSpinTrig{"AutoSpinAction", "BtnAutoSpinTrig"};
inline constexpr ReportData ClickHallSpeedGiftOpen{"SpeedGiftOpenAction", "ClickHallSpeedGiftOpen"};
inline constexpr ReportData ClickGameSpeedGiftOpen{"SpeedGiftOpenAction", "ClickGameSpeedGiftOpen"};
inline constexpr ReportData BankruptcySpeedGiftOpen{"SpeedGiftOpenAction", "BankruptcySpeedGiftOpen"};
inline constexpr ReportData CloseShopSpeedGiftOpen{"SpeedGiftOpenAction", "CloseShopSpeedGiftOpen"};
inline constexpr ReportData LevelUpSpeedGiftOpen{"SpeedGiftOpenAction", "LevelUpSpeedGiftOpen"};
inline constexpr ReportData ClickHallFirstPayOpen{"FirstPayGiftOpenAction", "ClickHallFirstPayOpen"};
inline constexpr ReportData ClickThemeFirstPayOpen{"FirstPayGiftOpenAction", "ClickThemeFirstPayOpen"};
inline constexpr ReportData LevelUpFirstPayOpen{"FirstPayGiftOpenAction", "LevelUpFirstPayOpen"};
inline constexpr ReportData BackLobbyFirstPayOpen{"FirstPayGiftOpenAction", "BackLobbyFirstPayOpen"};
inline constexpr ReportData LoginFirstPayOpen{"FirstPayGiftOpenAction", "LoginFirstPayOpen"};
inline constexpr ReportData ClickTreasureMain{"TreasureAction", "ClickTreasureMain"};
inline constexpr ReportData ClickTreasureRule{"TreasureAction", "ClickTreasureRule"};
inline constexpr ReportData ClickQuestLobbyBtn{"QuestAction", "ClickQuestLobbyBtn"};
inline constexpr ReportData ClickQuestPublicizeBtn{"QuestAction", "ClickQuestPublicizeBtn"};
inline constexpr ReportData ClickQuestThemeBtn{"QuestAction", "ClickQuestThemeBtn"};
inline constexpr ReportData QuestThemePopBtn{"QuestAction", "QuestThemePopBtn"};
inline constexpr ReportData ClickQuestThemeIslandBtn{"QuestAction", "ClickQuestThemeBtn"};
inline constexpr ReportData QuestPushPop{"QuestAction", "QuestPushPop"};
inline constexpr ReportData ClickQuestPushPopBtn{"QuestAction", "ClickQuestPushPopBtn"};
inline constexpr ReportData ClickNewSlotsIconBtn{"NewSlotsPassAction", "ClickNewSlotsIconBtn"};
inline constexpr ReportData ClickNewSlotsIconBtn_Buy{"NewSlotsPassAction", "ClickNewSlotsIconBtn", 1};
inline constexpr ReportData ClickNewSlotsIconBtn_BuyL{"NewSlotsPassAction", "ClickNewSlotsIconBtn", 2};
inline constexpr ReportData ClickNewSlotsPassBuyOpenEntry{"NewSlotsPassAction", "ClickNewSlotsPassBuyOpenEntry"};
inline constexpr ReportData ClickNewSlotsPassBuyOpenEntry_Buy{"NewSlotsPassAction", "ClickNewSlotsPassBuyOpenEntry", 1};
inline constexpr ReportData ClickNewSlotsPassBuyOpenEntry_BuyL{"NewSlotsPassAction", "ClickNewSlotsPassBuyOpenEntry",
                                                               2};
inline constexpr ReportData ClickNewSlotsBannerEnter{"NewSlotsPassAction", "ClickNewSlotsBannerEnter"};
inline constexpr ReportData ClickNewSlotsPassBuyOpenBanner{"NewSlotsPassAction", "ClickNewSlotsPassBuyOpenBanner"};
inline constexpr ReportData ClickNewSlotsPassBuyOpenBanner_Buy{"NewSlotsPassAction", "ClickNewSlotsPassBuyOpenBanner",
                                                               1};
inline constexpr ReportData ClickNewSlotsPassBuyOpenBanner_BuyL{"NewSlotsPassAction", "ClickNewSlotsPassBuyOpenBanner",
                                                                2};
inline constexpr ReportData XZingClick{"XZingClickAction", "XZingClick"};
inline constexpr ReportData XZingLeveUp{"XZingLeveUpAction", "XZingLeveUp"};
inline constexpr ReportData QuestRookie_LvUpIn{"QuestRookieAction", "QuestRookie_LvUpIn"};
inline constexpr ReportData QuestRookie_NormalIn{"QuestRookieAction", "QuestRookie_NormalIn"};
inline constexpr ReportData QuestRookie_PopIn{"QuestRookieAction", "QuestRookie_PopIn"};
inline constexpr ReportData QuestRookie_MainExit{"QuestRookieAction", "QuestRookie_MainExit"};
inline constexpr ReportData QuestRookie_ThemeExit{"QuestRookieAction", "QuestRookie_ThemeExit"};
inline constexpr ReportData NewQuestGetIn{"NewQuestAction", "NewQuestGetIn"};
inline constexpr ReportData NewQuestNoSpinOut{"NewQuestAction", "NewQuestNoSpinOut"};
inline constexpr ReportData NewQuestSpinOut{"NewQuestAction", "NewQuestSpinOut"};
inline constexpr ReportData LoungeLobbyBtnClick{"LoungeAction", "LoungeLobbyBtnClick"};
inline constexpr ReportData LoungeGetPointClick{"LoungeAction", "LoungeGetPointClick"};
inline constexpr ReportData FBGroupClick{"FBInvite", "FBGroupClick"};
inline constexpr ReportData FBGroupEmailClick{"FBInvite", "FBGroupEmailClick"};
inline constexpr ReportData FBAwardClick{"FBInvite", "FBAwardClick"};
inline constexpr ReportData LevelRushAuto{"LevelRushAction", "LevelRushAuto"};
inline constexpr ReportData LevelRushClickEntry{"LevelRushAction", "LevelRushClickEntry"};
inline constexpr ReportData LevelRushClickLvEntry{"LevelRushAction", "LevelRushClickLvEntry"};
inline constexpr ReportData LevelRushRule{"LevelRushAction", "LevelRushRule"};
inline constexpr ReportData NewVipTip{"NewVipAction", "NewVipTip"};
inline constexpr ReportData NewVipCheck{"NewVipAction", "NewVipCheck"};
inline constexpr ReportData NewVipMain{"NewVipAction", "NewVipMain"};
inline constexpr ReportData NewVipGoShop{"NewVipAction", "NewVipGoShop"};
inline constexpr ReportData ThemeGroupRank{"ThemeGroupRankAction", "ThemeGroupRank"};
inline constexpr ReportData ThemeGroupInfoRank{"ThemeGroupRankAction", "ThemeGroupInfoRank"};
inline constexpr ReportData WaterPipeLoginPop{"BLevelWaterPipe", "WaterPipeLoginPop"};
inline constexpr ReportData WaterPipeLoginPopClick{"BLevelWaterPipe", "WaterPipeLoginPopClick"};
inline constexpr ReportData WaterPipeNgOpen{"BLevelWaterPipe", "WaterPipeNgOpen"};
inline constexpr ReportData WaterPipeLobbyOpen{"BLevelWaterPipe", "WaterPipeLobbyOpen"};
inline constexpr ReportData WaterPipeInfo{"BLevelWaterPipe", "WaterPipeInfo"};
inline constexpr ReportData ThemeToolShow{"ThemeToolAction", "ThemeToolShow"};
inline constexpr ReportData ThemeToolClose{"ThemeToolAction", "ThemeToolClose"};
inline constexpr ReportData HallPyramid{"PyramidAction", "HallPyramid"};
inline constexpr ReportData ThemePyramid{"PyramidAction", "ThemePyramid"};
inline constexpr ReportData ClubRankPop{"ClubRank", "ClubRankPop"};
inline constexpr ReportData NewTaskAuto{"NewTaskAction", "NewTaskAuto"};
inline constexpr ReportData NewTaskClickEntry{"NewTaskAction", "NewTaskClickEntry"};
inline constexpr ReportData VVipClickEntry{"VVipAction", "VVipClickEntry"};
inline constexpr ReportData VVipClickJoin{"VVipAction", "VVipClickJoin"};
inline constexpr ReportData VerTipClickEntry{"VerTipAction", "VerTipClickEntry"};
inline constexpr ReportData VerTipClickGo{"VerTipAction", "VerTipClickGo"};
inline constexpr ReportData UIShopGashaponPop{"ShopGashapon", "UIShopGashaponPop"};
inline constexpr ReportData UIRepeatWin{"UIRepeatWin", "UIRepeatWin"};
}  // namespace ClickAction

// The place from which a purchase was started.
namespace ZFSceneID {
enum : int {
  Base = 100000,
  HallBase = 200000,
  HallShop = 200010,
  HallJouney = 200020,
  HallQuest = 200020,
  HallPiggyBank = 200030,
  HallPass = 200040,
  HallChallengePass = 200050,
  HallBreakingIce = 200060,
  HallChallengeProp = 200070,
  HallInfiShop = 200080,
  HallBreakingIce2 = 200090,
  HallBreakingIce2_Login = 200091,
  HallBreakingIce2_LevelUp = 200092,
  HallBreakingIce2_Bankruptcy = 200093,
  HallBreakingIce2_BackToLobby = 200094,
  HallBreakingIce2_CloseShop = 200095,
  HallBreakingIce2_CloseGuide = 200096,
  HallSpeedGift = 200100,
  ThemeSpeedGift = 200101,
  BankruptcySpeedGift = 200102,
  CloseShopSpeedGift = 200103,
  LevelUpSpeedGift = 200104,
  HallMonthCard = 200110,
  HallFirstPayGift = 200120,
  ThemeFirstPayGift = 200121,
  LoginFirstPayGift = 200122,
  BackLobbyFirstPayGift = 200123,
  LvUpFirstPayGift = 200124,
  HallNormalGift = 200130,
  HallNormalGift_Banner = 200135,
  HallNormalGift_Login = 200132,
  HallNormalGift_Bankruptcy = 200133,
  HallLimitGift = 200140,
  HallGrowthFundPassAuto = 200150,
  HallGrowthFundPass = 200151,
  HallRazovo = 200160,
  HallTreasure = 200170,
  HallBrokeGift = 200180,
  HallRepeatWin = 200190,
  HallHalloweenPass = 200200,
  HallHalloweenGift = 200201,
  ThemeBase = 300000,
  ThemeShop = 300010,
  ThemeJouney = 300020,
  ThemePiggyBank = 300030,
  ThemePass = 300040,
  ThemeChallengePass = 300050,
  ThemeBreakingIce = 300060,
  ThemeChallengeProp = 300070,
  ThemeMonthCard = 300110,
  ThemeMonthCard_Auto = 300111,
  ThemeMonthCard_Go = 300112,
  ThemeMonthCard_Fast = 300113,
  ThemeNormalGift = 300130,
  ThemeLimitGift = 300140,
};
}  // namespace ZFSceneID

}  // namespace Define::C_Report

struct IReportSystem {
  virtual void Reset() = 0;  // lets ReportUserAction report the start-up steps again
  virtual void SendCustomEvent(const std::string& module, const std::string& eventName, int step) = 0;
  // reports a step of the start-up, once in each run of the game
  virtual void ReportUserAction(const Define::C_Report::ReportData& cfg) = 0;
  virtual void ReportClickAction(const Define::C_Report::ReportData& cfg) = 0;
  virtual void ReportGiftAction(int giftId, int sceneId, int itemID, int style) = 0;  // reports that a gift was offered

 protected:
  ~IReportSystem() = default;
};
